#pragma once

#include <stdexcept>
#include <string>

namespace engine {

// The base class of our own error classes. Catch errors by their class, because the message is only
// for people.
class Error : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Thrown if the object's present state does not allow the operation.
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

// Thrown when an empty reference is used, or one whose target has already been freed.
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

// Thrown if a text or a file does not have the expected format.
class FormatError : public Error {
 public:
  using Error::Error;
};

// Thrown if a file or folder cannot be read, written, moved or found.
class FileError : public Error {
 public:
  using Error::Error;
};

}  // namespace engine
