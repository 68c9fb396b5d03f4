/** Values that stay on the device. Each has its own key in local storage and is stored as JSON. */

/** The values that local storage rejects, because it is full or disabled. They last until the app ends. */
const unsavedValues = new Map<string, string>()

/** Under this key, `storage` lists the keys of all drafts. */
const DRAFT_LIST_KEY = 'draftKeys'

export const storage = {
  /**
   * Reads a value. Returns `undefined` if there is none. A string that contains a JSON list or object comes back
   * decoded, because older versions of the app encoded these twice. So store a user's text as a field of an object,
   * where it stays as it is.
   */
  get: <T = unknown>(key: string): T | undefined => parseStoredText<T>(readText(key)),

  /**
   * Stores a value. Returns false if local storage rejects it. The value then lasts only until the app ends. The
   * previous value is removed, because the next start would read outdated data. Set `keepPreviousOnFailure` if outdated
   * data is better than none.
   */
  set(key: string, value: unknown, { keepPreviousOnFailure = false } = {}): boolean {
    const text = JSON.stringify(value ?? null) // JSON has no `undefined`. `get` converts it back.
    try {
      localStorage.setItem(key, text)
      unsavedValues.delete(key)
      return true
    } catch {
      if (!keepPreviousOnFailure) storage.remove(key)
      unsavedValues.set(key, text)
      return false
    }
  },

  /** Stores what the user has entered but not sent. Unlike other values, it stays when the server ends the login. */
  setDraft(key: string, value: unknown): boolean {
    // The list is stored each time, because there may have been no space for it before.
    storeDraftKeys(new Set(storage.getDraftKeys()).add(key))
    return storage.set(key, value, { keepPreviousOnFailure: true })
  },

  remove(key: string) {
    const draftKeys = new Set(storage.getDraftKeys())
    if (draftKeys.delete(key)) storeDraftKeys(draftKeys)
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

  /**
   * Whether the value with this key is a draft. Also true for the list of the drafts, so that it stays as long as they
   * do.
   */
  isDraft: (key: string): boolean => key === DRAFT_LIST_KEY || storage.getDraftKeys().includes(key),

  /** Removes all values, except those for whose key `except` returns true. */
  clear({ except = () => false }: { except?: (key: string) => boolean } = {}) {
    const removedKeys = storage.keys().filter((key) => !except(key))
    removedKeys.forEach((key) => storage.remove(key))
  },
}

function storeDraftKeys(keys: Set<string>) {
  storage.set(DRAFT_LIST_KEY, [...keys], { keepPreviousOnFailure: true })
}

/** Don't change this: phones already have values under keys with this prefix. */
const PLATFORM_PREFIX = 'runtime:'

/**
 * Values that stay when the user's data is cleared: the backup of the session, which is removed separately, and the
 * state of the mocks in a browser.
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
 * Decodes a stored value. Also reads what older versions of the app have stored: strings without quotes, and JSON that
 * was encoded twice.
 */
function parseStoredText<T>(text: string | null): T | undefined {
  if (text === null) return undefined
  let value: unknown
  try {
    value = JSON.parse(text)
  } catch {
    return text as T // a string without quotes
  }
  if (value === null) return undefined
  // This string is probably a list or an object that was encoded twice.
  if (typeof value === 'string' && /^[[{]/.test(value)) return parseStoredText(value)
  // A long number, such as an order number, would lose its last digits in JavaScript, so it stays a string.
  const losesDigits = typeof value === 'number' && String(value) !== text
  return (losesDigits ? text : value) as T
}
