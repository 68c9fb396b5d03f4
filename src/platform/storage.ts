/** The phone's key-value records. Each stands under its own key as JSON, so that numbers stay numbers. */

const DRAFTS = 'draftKeys'

/** Keeps the app working where local storage is full or forbidden: until the app ends, such records live here. */
const overflow = new Map<string, string>()

function read(key: string): string | null {
  if (overflow.has(key)) return overflow.get(key)!
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

/** Older builds left texts plain, and lists and records as a text that holds JSON. */
function parse<T>(text: string | null): T | undefined {
  if (text === null) return undefined
  try {
    const value: unknown = JSON.parse(text)
    if (typeof value === 'string' && /^[[{]/.test(value)) return parse(value)
    // A long number in a plain text would lose its last digits.
    return (typeof value === 'number' && String(value) !== text ? text : value) as T
  } catch {
    return text as T
  }
}

export const storage = {
  get: <T = unknown>(key: string): T | undefined => parse<T>(read(key)),

  /**
   * Answers false when the record only lives until the app ends, because local storage refused it.
   * `keepOlder`: what was stored before is then still there at the next start.
   */
  set(key: string, value: unknown, { keepOlder = false } = {}): boolean {
    const text = JSON.stringify(value ?? null)
    try {
      localStorage.setItem(key, text)
      overflow.delete(key)
      return true
    } catch {
      // An outdated record is worse than none after the next start; an older draft is better than none.
      if (!keepOlder && !storage.isDraft(key)) storage.remove(key)
      overflow.set(key, text)
      return false
    }
  },

  /** For text that somebody wrote and hasn't sent: it survives a login that the server ended. */
  setDraft(key: string, value: unknown): boolean {
    const drafts = storage.draftKeys()
    if (!drafts.includes(key)) storage.set(DRAFTS, [...drafts, key])
    return storage.set(key, value)
  },

  remove(key: string) {
    const drafts = storage.draftKeys()
    if (drafts.includes(key))
      storage.set(
        DRAFTS,
        drafts.filter((one) => one !== key),
      )
    overflow.delete(key)
    try {
      localStorage.removeItem(key)
    } catch {
      /* nothing is stored where storage is forbidden */
    }
  },

  keys(): string[] {
    const keys = new Set(overflow.keys())
    try {
      for (let i = 0; i < localStorage.length; i++) keys.add(localStorage.key(i)!)
    } catch {
      /* as above */
    }
    return [...keys]
  },

  draftKeys: (): string[] => storage.get<string[]>(DRAFTS) ?? [],

  isDraft: (key: string): boolean => key === DRAFTS || storage.draftKeys().includes(key),

  /** Removes every record that `keep` doesn't hold back. */
  clear(keep: (key: string) => boolean = () => false) {
    const gone = storage.keys().filter((key) => !keep(key))
    gone.forEach((key) => storage.remove(key))
  },
}

/** The app engine's own store beside local storage; it holds a second copy of the login. */
const OWN = 'runtime:'
export const runtimeStorage = {
  get: <T = unknown>(key: string) => storage.get<T>(OWN + key),
  set: (key: string, value: unknown) => storage.set(OWN + key, value),
  remove: (key: string) => storage.remove(OWN + key),
  isOwn: (key: string) => key.startsWith(OWN),
}
