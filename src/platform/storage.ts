/** Values that stay on the device. Each has its own key in local storage and is stored as JSON. */

/** Under this key, `storage` lists the keys of all drafts. */
const DRAFT_KEYS_KEY = 'draftKeys'

/** The values that local storage rejects, because it is full or disabled. They last until the app ends. */
const memory = new Map<string, string>()

export const storage = {
  get: <T = unknown>(key: string): T | undefined => parseStoredText<T>(readText(key)),

  /**
   * Returns false if local storage has rejected the value. Then the value lasts only until the app ends. After the next
   * start, there is nothing under this key, or with `keepPrevious` the previous value.
   */
  set(key: string, value: unknown, { keepPrevious = false } = {}): boolean {
    const text = JSON.stringify(value ?? null)
    try {
      localStorage.setItem(key, text)
      memory.delete(key)
      return true
    } catch {
      // An outdated value would do harm after the next start, but an outdated draft is better than none.
      if (!keepPrevious && !storage.isDraft(key)) storage.remove(key)
      memory.set(key, text)
      return false
    }
  },

  /**
   * Stores text that the user has written but not sent. Unlike other values, it stays when the server ends the login.
   */
  setDraft(key: string, value: unknown): boolean {
    const keys = storage.draftKeys()
    if (!keys.includes(key)) storage.set(DRAFT_KEYS_KEY, [...keys, key])
    return storage.set(key, value)
  },

  remove(key: string) {
    const keys = storage.draftKeys()
    if (keys.includes(key)) {
      const remainingKeys = keys.filter((draftKey) => draftKey !== key)
      storage.set(DRAFT_KEYS_KEY, remainingKeys)
    }
    memory.delete(key)
    try {
      localStorage.removeItem(key)
    } catch {
      // Local storage is disabled, so it holds nothing.
    }
  },

  keys(): string[] {
    const keys = new Set(memory.keys())
    try {
      for (let i = 0; i < localStorage.length; i++) keys.add(localStorage.key(i)!)
    } catch {
      // Local storage is disabled, so it holds nothing.
    }
    return [...keys]
  },

  draftKeys: (): string[] => storage.get<string[]>(DRAFT_KEYS_KEY) ?? [],

  isDraft: (key: string): boolean => key === DRAFT_KEYS_KEY || storage.draftKeys().includes(key),

  /** Removes all values except those for whose key `isKept` returns true. */
  clear(isKept: (key: string) => boolean = () => false) {
    const removedKeys = storage.keys().filter((key) => !isKept(key))
    removedKeys.forEach((key) => storage.remove(key))
  },
}

const RUNTIME_PREFIX = 'runtime:'

/**
 * For what belongs to the phone rather than to the app: the backup of the session, and
 * the state of the mocks in a browser.
 */
export const runtimeStorage = {
  get: <T = unknown>(key: string) => storage.get<T>(RUNTIME_PREFIX + key),
  set: (key: string, value: unknown) => storage.set(RUNTIME_PREFIX + key, value),
  remove: (key: string) => storage.remove(RUNTIME_PREFIX + key),
  /** Whether a key of `storage` belongs to `runtimeStorage`. */
  isOwn: (key: string) => key.startsWith(RUNTIME_PREFIX),
}

function readText(key: string): string | null {
  if (memory.has(key)) return memory.get(key)!
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

/** Older versions of the app stored strings without quotes, and encoded lists and records as JSON twice. */
function parseStoredText<T>(text: string | null): T | undefined {
  if (text === null) return undefined
  try {
    const value: unknown = JSON.parse(text)
    if (typeof value === 'string' && /^[[{]/.test(value)) return parseStoredText(value)
    // A long number, such as an order number, would lose its last digits in JavaScript, so it stays a string.
    const isInexactNumber = typeof value === 'number' && String(value) !== text
    return (isInexactNumber ? text : value) as T
  } catch {
    return text as T
  }
}
