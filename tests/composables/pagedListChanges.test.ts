/** Tests adding, changing and removing rows of a `usePagedList`, while the server may still send the old ones. */

import { expect, test } from 'vitest'
import { createList, loadRemainingPages, getPage, createNumberList } from './pagedListFixtures'

test.each([
  {
    situation: 'the server has removed the row, too',
    removedHere: [2],
    removedOnServer: [2],
    remaining: [1, 3, 4, 5, 6, 7],
  },
  {
    situation: 'more than a page was removed',
    removedHere: [1, 2, 3, 4],
    removedOnServer: [1, 2, 3, 4],
    remaining: [5, 6, 7],
  },
  { situation: 'the server still sends the row', removedHere: [2], removedOnServer: [], remaining: [1, 3, 4, 5, 6, 7] },
])('after a removal, the list neither skips rows nor shows a removed row again if $situation', async (removal) => {
  let serverRows = [1, 2, 3, 4, 5, 6, 7]
  const list = await createList<number>({
    getKey: (row) => row,
    load: async ({ page, size }) => getPage(serverRows, page, size),
  })
  await list.loadMore()

  serverRows = serverRows.filter((row) => !removal.removedOnServer.includes(row))
  for (const row of removal.removedHere) list.removeRow(row)
  await loadRemainingPages(list)
  expect(list.rows.value).toEqual(removal.remaining)
})

test('the list keeps a prepended row at the top until the server has sent it at its real position', async () => {
  const { list } = await createNumberList()
  list.prependRow(7) // On the server, this row is on the fourth page, which isn't loaded yet.
  await list.reload()
  expect(list.rows.value).toEqual([7, 1, 2, 3, 4, 5, 6])
  await list.reload({ scrollToTop: true })
  expect(list.rows.value).toEqual([7, 1, 2])
  await loadRemainingPages(list)
  expect(list.rows.value).toEqual([7, 1, 2, 3, 4, 5, 6])
  await list.reload() // Now this includes the fourth page.
  expect(list.rows.value).toEqual([1, 2, 3, 4, 5, 6, 7])
})

test('the list drops a prepended row once it was removed, here or on the server', async () => {
  const { list, server } = await createNumberList()
  await list.reload({ scrollToTop: true })
  list.prependRow(7)
  list.prependRow(6)
  list.removeRow(7)
  await list.reload()
  expect(list.rows.value).toEqual([6, 1, 2])
  server.rows = [1] // This is the whole list, so the server has no row 6 any more.
  await list.reload()
  expect(list.rows.value).toEqual([1])
})

test('the list keeps a row that is prepended during a reload of the whole list, whose response can’t contain it', async () => {
  const list = await createList<number>({ getKey: (row) => row, load: async () => [1] })
  const reloading = list.reload()
  list.prependRow(2)
  await reloading
  expect(list.rows.value).toEqual([2, 1])
})

test('the list shows a row again that was removed and then added again during a reload', async () => {
  const list = await createList<number>({ getKey: (row) => row, load: async () => [1] })
  const reloading = list.reload()
  list.removeRow(1)
  list.prependRow(1)
  await reloading
  expect(list.rows.value).toEqual([1])
})

test('the list keeps a change that the user makes during a reload', async () => {
  const serverRow = { id: 1, isLiked: false, replyCount: 0 }
  const list = await createList({ getKey: ({ id }) => id, load: async () => [{ ...serverRow }] })
  serverRow.replyCount = 1
  const reloading = list.reload()
  list.updateRow(1, { isLiked: true })
  await reloading
  expect(list.rows.value).toEqual([{ id: 1, isLiked: true, replyCount: 1 }])
  // The next response can't be outdated, so it shows what the server has.
  await list.reload()
  expect(list.rows.value).toEqual([{ id: 1, isLiked: false, replyCount: 1 }])
})
