/** Returns `undefined` if the string isn't valid JSON. */
export function parseJson<T = unknown>(text: string | undefined): T | undefined {
  try {
    return JSON.parse(text ?? '') ?? undefined
  } catch {
    return undefined
  }
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
