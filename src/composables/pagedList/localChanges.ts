export type RowKey = string | number

/**
 * Remembers what the user has added, changed and removed in a list. The response to a request that began earlier
 * doesn't contain these changes, so `mergeReload` applies them to its rows. `appendPages` only leaves out removed rows.
 *
 * The functions return new rows and leave the given ones as they are.
 */
export function createLocalChanges<Row>(getKey: (row: Row) => RowKey) {
  /** Prepended rows that no reload has returned yet. They stay at the top. */
  const prependedKeys = new Set<RowKey>()
  /** Rows that were prepended after the latest reload began, so that its response can't contain them. */
  const keysPrependedSinceReload = new Set<RowKey>()
  /** Rows that were removed since the latest reload began. */
  const removedKeys = new Set<RowKey>()
  /** Fields that were changed since the latest reload began. */
  const changesByKey = new Map<RowKey, Partial<Row>>()

  /**
   * Adds pages at the end. Skips removed rows, and rows that an earlier page contained: a row comes again if new rows
   * at the top have moved it to the next page since the last request.
   */
  function appendPages(rows: Row[], pages: Row[][]): Row[] {
    let newRows = rows
    for (const pageRows of pages) {
      const skippedKeys = new Set([...newRows.map(getKey), ...removedKeys])
      newRows = [...newRows, ...pageRows.filter((row) => !skippedKeys.has(getKey(row)))]
    }
    return newRows
  }

  /**
   * Returns the rows of a reload together with the local changes. `shownRows` are those on screen. Prepended rows that
   * the server has sent now count as its own: from now on, they stay where the server puts them.
   */
  function mergeReload(pages: Row[][], shownRows: Row[], isWholeList: boolean): Row[] {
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
    reloadedKeys.forEach((key) => prependedKeys.delete(key))
    return [...prependedRows, ...changedRows]
  }

  function prepend(rows: Row[], newRow: Row): Row[] {
    const newKey = getKey(newRow)
    prependedKeys.add(newKey)
    keysPrependedSinceReload.add(newKey)
    removedKeys.delete(newKey)
    return [newRow, ...rows.filter((row) => getKey(row) !== newKey)]
  }

  function change(rows: Row[], rowKey: RowKey, changes: Partial<Row>): Row[] {
    changesByKey.set(rowKey, { ...changesByKey.get(rowKey), ...changes })
    return rows.map((row) => (getKey(row) === rowKey ? { ...row, ...changes } : row))
  }

  function remove(rows: Row[], rowKey: RowKey): Row[] {
    removedKeys.add(rowKey)
    prependedKeys.delete(rowKey)
    return rows.filter((row) => getKey(row) !== rowKey)
  }

  /** Forgets the changes that the response to a reload will contain. Call this before the first page is requested. */
  function beginReload() {
    removedKeys.clear()
    changesByKey.clear()
    keysPrependedSinceReload.clear()
  }

  /** Forgets which rows were prepended. Call this if the list will show other rows, such as those of another filter. */
  function forgetPrepended() {
    prependedKeys.clear()
  }

  return { appendPages, mergeReload, prepend, change, remove, beginReload, forgetPrepended }
}
