export type RowKey = string | number

/**
 * Remembers what the user has added, changed and removed in a list. The response to a request that began earlier
 * doesn't contain these changes, so they are applied to its rows.
 *
 * The functions return new rows and leave the given ones as they are.
 */
export function createLocalChanges<T>(getKey: (row: T) => RowKey) {
  const prependedKeys = new Set<RowKey>()
  /** Rows that were prepended after the latest reload began, whose response can't contain them. */
  const keysPrependedSinceReload = new Set<RowKey>()
  const removedKeys = new Set<RowKey>()
  const changesByKey = new Map<RowKey, Partial<T>>()

  /**
   * Adds pages at the end. Skips removed rows and duplicates: a row comes twice if new rows at the top have moved it to
   * the next page since the last request.
   */
  function appendPages(rows: T[], pages: T[][]): T[] {
    let newRows = rows
    for (const pageRows of pages) {
      const skippedKeys = new Set([...newRows.map(getKey), ...removedKeys])
      newRows = [...newRows, ...pageRows.filter((row) => !skippedKeys.has(getKey(row)))]
    }
    return newRows
  }

  /** Returns the rows of a reload together with the local changes. `shownRows` are those on screen. */
  function mergeReload(pages: T[][], shownRows: T[], isWholeList: boolean): T[] {
    const reloadedRows = appendPages([], pages)
    const reloadedKeys = new Set(reloadedRows.map(getKey))

    const prependedRows = shownRows.filter((row) => {
      const key = getKey(row)
      if (!prependedKeys.has(key) || reloadedKeys.has(key)) return false
      // The row may come with a later page. If there is none, the row was deleted on the server.
      return !isWholeList || keysPrependedSinceReload.has(key)
    })
    const changedRows = reloadedRows.map((row) => {
      const changes = changesByKey.get(getKey(row))
      return changes ? { ...row, ...changes } : row
    })
    // The server has these rows now, so they stay where the server puts them.
    reloadedKeys.forEach((key) => prependedKeys.delete(key))
    return [...prependedRows, ...changedRows]
  }

  return {
    appendPages,
    mergeReload,
    prepend(rows: T[], newRow: T): T[] {
      const newKey = getKey(newRow)
      prependedKeys.add(newKey)
      keysPrependedSinceReload.add(newKey)
      removedKeys.delete(newKey)
      return [newRow, ...rows.filter((row) => getKey(row) !== newKey)]
    },
    change(rows: T[], rowKey: RowKey, changes: Partial<T>): T[] {
      changesByKey.set(rowKey, { ...changesByKey.get(rowKey), ...changes })
      return rows.map((row) => (getKey(row) === rowKey ? { ...row, ...changes } : row))
    },
    remove(rows: T[], rowKey: RowKey): T[] {
      removedKeys.add(rowKey)
      prependedKeys.delete(rowKey)
      return rows.filter((row) => getKey(row) !== rowKey)
    },
    /**
     * Call this before the first page is requested. The response will contain all changes that were made until then.
     */
    beginReload() {
      removedKeys.clear()
      changesByKey.clear()
      keysPrependedSinceReload.clear()
    },
    /** Call this if the list will show other rows, such as those of another filter. */
    forgetPrepended: () => prependedKeys.clear(),
  }
}
