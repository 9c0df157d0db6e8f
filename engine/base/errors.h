#pragma once

#include <stdexcept>
#include <string>

namespace engine {

// The base class of all errors that our code throws. Catch errors by their class. The message is
// for people, but don't change it if some code compares it.
class Error : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// An operation that the object's present state does not allow.
class InvalidOperationError : public Error {
 public:
  using Error::Error;
};

class ArgumentError : public Error {
 public:
  using Error::Error;
};

class ArgumentOutOfRangeError : public ArgumentError {
 public:
  using ArgumentError::ArgumentError;
};

class DuplicateKeyError : public ArgumentError {
 public:
  using ArgumentError::ArgumentError;
};

class KeyNotFoundError : public Error {
 public:
  using Error::Error;
};

class InvalidCastError : public Error {
 public:
  using Error::Error;
};

// Use of an empty reference, or of one whose target's memory is gone.
class NullReferenceError : public Error {
 public:
  using Error::Error;
};

class NotImplementedError : public Error {
 public:
  using Error::Error;
};

class NotSupportedError : public Error {
 public:
  using Error::Error;
};

class OverflowError : public Error {
 public:
  using Error::Error;
};

class DivideByZeroError : public Error {
 public:
  using Error::Error;
};

// Text that does not have the form that its reader expects.
class FormatError : public Error {
 public:
  using Error::Error;
};

// A file or folder that could not be read, written, moved or found.
class FileError : public Error {
 public:
  using Error::Error;
};

}  // namespace engine
