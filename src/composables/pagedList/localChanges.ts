export type RowKey = string | number

/**
 * Remembers what the user has added, changed and removed in a list. A response that was already on its way doesn't
 * contain these changes, so they are repeated in its rows.
 *
 * The functions return new rows and leave the given ones as they are. `key` identifies a row.
 */
export function createLocalChanges<T>(key: (row: T) => RowKey) {
  const prependedKeys = new Set<RowKey>()
  const removedKeys = new Set<RowKey>()
  const changesByKey = new Map<RowKey, Partial<T>>()

  /**
   * Adds a page at the end. Leaves out removed rows, and rows that are there already because they have moved to this
   * page.
   */
  function appendPage(rows: T[], pageRows: T[]): T[] {
    const skippedKeys = new Set([...rows.map(key), ...removedKeys])
    return [...rows, ...pageRows.filter((row) => !skippedKeys.has(key(row)))]
  }

  /** Returns the rows of a reload together with the local changes. `shownRows` are those on screen. */
  function mergeReload(pages: T[][], shownRows: T[], isWholeList: boolean): T[] {
    const reloadedRows = pages.reduce(appendPage, [])
    const reloadedKeys = new Set(reloadedRows.map(key))
    const isStillMissing = (row: T) => prependedKeys.has(key(row)) && !reloadedKeys.has(key(row))
    // A prepended row that is missing in the whole list was deleted. Otherwise it may come with a later page.
    const prependedRows = isWholeList ? [] : shownRows.filter(isStillMissing)
    reloadedKeys.forEach((reloadedKey) => prependedKeys.delete(reloadedKey))
    const changedRows = reloadedRows.map((row) => {
      const changes = changesByKey.get(key(row))
      return changes ? { ...row, ...changes } : row
    })
    return [...prependedRows, ...changedRows]
  }

  return {
    appendPage,
    mergeReload,
    prepend(rows: T[], newRow: T): T[] {
      prependedKeys.add(key(newRow))
      return [newRow, ...rows.filter((row) => key(row) !== key(newRow))]
    },
    change(rows: T[], rowKey: RowKey, changes: Partial<T>): T[] {
      changesByKey.set(rowKey, { ...changesByKey.get(rowKey), ...changes })
      return rows.map((row) => (key(row) === rowKey ? { ...row, ...changes } : row))
    },
    remove(rows: T[], rowKey: RowKey): T[] {
      removedKeys.add(rowKey)
      prependedKeys.delete(rowKey)
      return rows.filter((row) => key(row) !== rowKey)
    },
    /** Call this if the list will show other rows, such as those of another filter. */
    forgetPrepended: () => prependedKeys.clear(),
    // Call these two before a new request: its response contains all changes that were made until then.
    forgetRemoved: () => removedKeys.clear(),
    forgetChanged: () => changesByKey.clear(),
  }
}
