import { storage } from './storage'

/** A value in local storage, with its key and its type. */
export const defineStoredValue = <T>(key: string) => ({
  get: (): T | undefined => storage.get<T>(key),
  set: (value: T) => storage.set(key, value),
  remove: () => storage.remove(key),
  /** Returns the value and removes it, so that it is only used once. */
  take(): T | undefined {
    const value = storage.get<T>(key)
    storage.remove(key)
    return value
  },
})

/** A record in local storage. Each of its fields has a key of its own. */
export function defineStoredRecord<T extends object>(keys: Record<keyof T, string>) {
  const allFields = Object.keys(keys) as Array<keyof T>
  return {
    get: (): Partial<T> =>
      Object.fromEntries(allFields.map((field) => [field, storage.get(keys[field])])) as Partial<T>,
    /** Changes the given fields and leaves the others as they are. A field that is `undefined` is removed. */
    update(changes: Partial<T>) {
      for (const field of Object.keys(changes) as Array<keyof T>) {
        if (changes[field] === undefined) storage.remove(keys[field])
        else storage.set(keys[field], changes[field])
      }
    },
    remove: (...fields: Array<keyof T>) => fields.forEach((field) => storage.remove(keys[field])),
  }
}
