// What the address sanitizer does where ASAN_OPTIONS does not say otherwise.
//
// At the end it looks for leaks in the threads' own memory of each library, too, and may take a wrong
// address for it. Then a run fails whose tests have all passed; as little as the name of the folder
// decides that.
extern "C" const char* __asan_default_options() {
  return "intercept_tls_get_addr=0";
}
