// The default options of the address sanitizer. ASAN_OPTIONS overrides them.
//
// With intercept_tls_get_addr, the leak check at the end may look for a library's thread-local
// memory at a wrong address. A run then fails although all tests have passed. Whether this happens
// is a matter of chance: even the name of the project's folder can decide it.
extern "C" const char* __asan_default_options() {
  return "intercept_tls_get_addr=0";
}
