/** Parses JSON. Returns `undefined` if the string isn't valid. */
export function parseJson<T = unknown>(text: string | undefined): T | undefined {
  try {
    return JSON.parse(text ?? '') ?? undefined
  } catch {
    return undefined
  }
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Removes the fields that are `null` from an object and everything in it, except for the fields in `keptNames`. Lists
 * keep their length.
 */
export function removeNulls(value: unknown, keptNames: string[] = []) {
  if (Array.isArray(value)) {
    for (const item of value) removeNulls(item, keptNames)
    return
  }
  if (!isRecord(value)) return
  for (const [name, fieldValue] of Object.entries(value)) {
    if (fieldValue !== null) removeNulls(fieldValue, keptNames)
    else if (!keptNames.includes(name)) delete value[name]
  }
}
