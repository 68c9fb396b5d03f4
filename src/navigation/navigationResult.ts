/** Every navigation resolves with this. It never rejects. */
export interface NavigationResult {
  ok: boolean
  /** Why the navigation failed. */
  reason?: string
}

export const SUCCESS: NavigationResult = { ok: true }

/** Returns the result of a failed navigation. Most callers ignore it, so the reason is logged as well. */
export function fail(reason: string): NavigationResult {
  console.warn(reason)
  return { ok: false, reason }
}
