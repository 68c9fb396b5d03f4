/** How many symptoms a record's `checkedItem` lists; unknown where it is no JSON list. */
export function symptomCount(checkedItem = ''): number | undefined {
  try {
    const items: unknown = JSON.parse(checkedItem)
    return Array.isArray(items) ? items.length : undefined
  } catch {
    return undefined
  }
}
