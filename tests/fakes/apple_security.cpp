// A small keychain behind the function and constant names of Apple's frameworks. It counts the objects that
// are alive, and ends the process where the real one would.
#include <cstdint>
#include <cstdlib>
#include <map>
#include <string>
#include <utility>

// Strings, data and dictionaries share this one type. Entries are keyed by the address of the key
// object, so a lookup needs the very constant that was stored. A dictionary holds one reference to
// each key and value.
struct Object {
    std::string bytes;
    std::map<Object*, Object*> entries;
    int references = 1;
};
using Ref = Object*;

namespace {

// Objects from `make` that are not yet released; the constants are not counted.
int alive = 0;
// Returned once by the next item call, before its query is looked at, then reset; 0 means no
// failure.
std::int32_t next_failure = 0;
std::map<std::pair<std::string, std::string>, std::string> items;

Ref make(std::string bytes = {}) {
    ++alive;
    return new Object{std::move(bytes), {}};
}

Ref keep(Ref object) {
    if (!object) std::abort();
    ++object->references;
    return object;
}

}  // namespace

extern "C" {

#define CONSTANT(name)  \
    Object name##Value; \
    Ref name = &name##Value;
// Constants are static and begin with a reference of their own. Balanced keeps and releases bring
// them back to 1, never to the `delete` that is meant for objects from `make`.
CONSTANT(kSecClass)
CONSTANT(kSecClassGenericPassword)
CONSTANT(kSecAttrService)
CONSTANT(kSecAttrAccount)
CONSTANT(kSecAttrAccessible)
CONSTANT(kSecAttrAccessibleAfterFirstUnlockThisDeviceOnly)
CONSTANT(kSecValueData)
CONSTANT(kSecReturnData)
CONSTANT(kSecMatchLimit)
CONSTANT(kSecMatchLimitOne)
CONSTANT(kCFBooleanTrue)
char kCFTypeDictionaryKeyCallBacks[48], kCFTypeDictionaryValueCallBacks[40];

// Another encoding gives null, which `keep` aborts on if it is put into a dictionary.
Ref CFStringCreateWithCString(Ref, const char* text, std::uint32_t encoding) {
    return encoding == 0x08000100 ? make(text) : nullptr;
}
Ref CFDataCreate(Ref, const char* bytes, long size) { return make(std::string(bytes, size)); }
long CFDataGetLength(Ref data) { return static_cast<long>(data->bytes.size()); }
const char* CFDataGetBytePtr(Ref data) { return data->bytes.data(); }

Ref CFDictionaryCreateMutable(Ref, long, const void* keys, const void* values) {
    // A real dictionary made without these callbacks would not retain its entries, so they are
    // required by address.
    if (keys != kCFTypeDictionaryKeyCallBacks || values != kCFTypeDictionaryValueCallBacks) std::abort();
    return make();
}

void CFRelease(Ref object) {
    if (!object || object->references <= 0) std::abort();
    if (--object->references) return;
    // The dictionary's own references go with it; otherwise its keys and values would stay counted
    // as alive.
    for (const auto& [key, value] : object->entries) {
        CFRelease(key);
        CFRelease(value);
    }
    --alive;
    delete object;
}

void CFDictionarySetValue(Ref dictionary, Ref key, Ref value) {
    // Kept before the old value is released, so that setting the same object again cannot delete
    // it in between. The key is kept only for a new entry.
    keep(value);
    if (const auto it = dictionary->entries.find(key); it != dictionary->entries.end())
        CFRelease(std::exchange(it->second, value));
    else dictionary->entries.emplace(keep(key), value);
}
}

namespace {

constexpr std::int32_t success = 0, duplicate = -25299, not_found = -25300, bad_parameter = -50;

// The item that a query names; a query without a full name is refused.
std::int32_t named(Ref query, std::pair<std::string, std::string>& name) {
    if (const auto failure = std::exchange(next_failure, 0)) return failure;
    const auto& entries = query->entries;
    if (!entries.contains(kSecAttrService) || !entries.contains(kSecAttrAccount)) return bad_parameter;
    if (entries.at(kSecClass) != kSecClassGenericPassword) return bad_parameter;
    name = {entries.at(kSecAttrService)->bytes, entries.at(kSecAttrAccount)->bytes};
    return success;
}

bool has_value(Ref attributes) {
    return attributes->entries.contains(kSecValueData) &&
           attributes->entries.at(kSecAttrAccessible) == kSecAttrAccessibleAfterFirstUnlockThisDeviceOnly;
}

}  // namespace

extern "C" {

std::int32_t SecItemCopyMatching(Ref query, Ref* result) {
    std::pair<std::string, std::string> name;
    if (const auto status = named(query, name)) return status;
    if (!items.contains(name)) return not_found;
    // A new object that the caller must release. Without kSecReturnData the call only tells that
    // the item exists, and `result` stays untouched.
    if (query->entries.contains(kSecReturnData)) *result = make(items.at(name));
    return success;
}

std::int32_t SecItemAdd(Ref query, Ref*) {
    std::pair<std::string, std::string> name;
    if (const auto status = named(query, name)) return status;
    if (!has_value(query)) return bad_parameter;
    // `emplace` leaves an existing value alone, so a second add reports a duplicate and changes
    // nothing.
    return items.emplace(name, query->entries.at(kSecValueData)->bytes).second ? success : duplicate;
}

std::int32_t SecItemUpdate(Ref query, Ref attributes) {
    std::pair<std::string, std::string> name;
    if (const auto status = named(query, name)) return status;
    if (!items.contains(name)) return not_found;
    // The query only names the item; the new value belongs in `attributes`.
    if (query->entries.contains(kSecValueData) || !has_value(attributes)) return bad_parameter;
    items.at(name) = attributes->entries.at(kSecValueData)->bytes;
    return success;
}

std::int32_t SecItemDelete(Ref query) {
    std::pair<std::string, std::string> name;
    if (const auto status = named(query, name)) return status;
    return items.erase(name) ? success : not_found;
}

// For the tests
int objects_alive() { return alive; }
void fail_next(std::int32_t status) { next_failure = status; }
}
