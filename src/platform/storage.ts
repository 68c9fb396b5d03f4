/** Values that stay on the device. Each has its own key in local storage and is stored as JSON. */

/** The values that local storage rejects, because it is full or disabled. They last until the app ends. */
const unsavedValues = new Map<string, string>()

/** Under this key, `storage` lists the keys of all drafts. */
const DRAFT_LIST_KEY = 'draftKeys'

export const storage = {
  get: <T = unknown>(key: string): T | undefined => parseStoredText<T>(readText(key)),

  /**
   * Returns false if local storage rejects the value, which then lasts only until the app ends. In this case the
   * previous value is removed, because an outdated value would do harm after the next start. Drafts are an exception,
   * and so is every value with `keepPreviousOnFailure`: there, the outdated value is better than none.
   */
  set(key: string, value: unknown, { keepPreviousOnFailure = false } = {}): boolean {
    const text = JSON.stringify(value ?? null) // JSON has no `undefined`.
    try {
      localStorage.setItem(key, text)
      unsavedValues.delete(key)
      return true
    } catch {
      const keepsPrevious = keepPreviousOnFailure || storage.isDraft(key)
      if (!keepsPrevious) storage.remove(key)
      unsavedValues.set(key, text)
      return false
    }
  },

  /** Stores what the user has entered but not sent. Unlike other values, it stays when the server ends the login. */
  setDraft(key: string, value: unknown): boolean {
    const draftKeys = storage.getDraftKeys()
    if (!draftKeys.includes(key)) storage.set(DRAFT_LIST_KEY, [...draftKeys, key])
    return storage.set(key, value)
  },

  remove(key: string) {
    const draftKeys = storage.getDraftKeys()
    if (draftKeys.includes(key)) {
      const remainingKeys = draftKeys.filter((draftKey) => draftKey !== key)
      storage.set(DRAFT_LIST_KEY, remainingKeys)
    }
    unsavedValues.delete(key)
    try {
      localStorage.removeItem(key)
    } catch {
      // Local storage is disabled, so it holds nothing.
    }
  },

  keys(): string[] {
    const keys = new Set(unsavedValues.keys())
    try {
      for (let i = 0; i < localStorage.length; i++) keys.add(localStorage.key(i)!)
    } catch {
      // Local storage is disabled, so it holds nothing.
    }
    return [...keys]
  },

  getDraftKeys: (): string[] => storage.get<string[]>(DRAFT_LIST_KEY) ?? [],

  /** The list of the drafts is treated like a draft, so that it lasts as long as they do. */
  isDraft: (key: string): boolean => key === DRAFT_LIST_KEY || storage.getDraftKeys().includes(key),

  /** Removes all values, except those for whose key `except` returns true. */
  clear({ except = () => false }: { except?: (key: string) => boolean } = {}) {
    const removedKeys = storage.keys().filter((key) => !except(key))
    removedKeys.forEach((key) => storage.remove(key))
  },
}

/** A part of keys under which values are already stored, so it can't change. */
const PLATFORM_PREFIX = 'runtime:'

/**
 * What belongs to the phone rather than to the user: the backup of the session, and the state of the mocks in a
 * browser.
 */
export const platformStorage = {
  get: <T = unknown>(key: string) => storage.get<T>(PLATFORM_PREFIX + key),
  set: (key: string, value: unknown) => storage.set(PLATFORM_PREFIX + key, value),
  remove: (key: string) => storage.remove(PLATFORM_PREFIX + key),
  /** Whether a key of `storage` belongs to `platformStorage`. */
  ownsKey: (key: string) => key.startsWith(PLATFORM_PREFIX),
}

function readText(key: string): string | null {
  if (unsavedValues.has(key)) return unsavedValues.get(key)!
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

/**
 * Also reads the values of older versions of the app, which stored strings without quotes, and encoded lists and
 * records twice. For their sake, a string such as "[1]" comes back as a list. So store a user's text as a field of a
 * record, where it stays as it is.
 */
function parseStoredText<T>(text: string | null): T | undefined {
  if (text === null) return undefined
  try {
    const value: unknown = JSON.parse(text)
    const mayBeEncodedTwice = typeof value === 'string' && /^[[{]/.test(value)
    if (mayBeEncodedTwice) return parseStoredText(value)
    // A long number, such as an order number, would lose its last digits in JavaScript, so it stays a string.
    const isInexactNumber = typeof value === 'number' && String(value) !== text
    return (isInexactNumber ? text : value) as T
  } catch {
    // A string without quotes
    return text as T
  }
}
