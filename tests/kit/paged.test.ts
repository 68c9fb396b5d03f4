/*
 * Checks that a list loaded page by page neither loses nor repeats rows when a load fails, rows
 * are removed or the server's data shifts. `usePaged` fetches the first page by itself, `more`
 * adds the next one, and `reload` fetches afresh. Each test runs it in an effect scope, as there
 * is no component, and plays the server with a `load` function over local data.
 */
import { effectScope } from 'vue'
import { expect, test } from 'vitest'
import { RequestError } from '@/apis/http'
import { usePaged, type Paged } from '@/habits'
import { feedback } from '@/platform/feedback'

test("a list that can't be loaded afresh keeps its rows and says so; trying again begins at the first page, by the new filter", async () => {
  let order = 'asc'
  let offline = false
  const list = effectScope().run((): Paged<string> =>
    usePaged({
      size: 2,
      key: (row) => row,
      filter: () => order,
      load: async ({ page, filter }) => {
        if (offline) throw new RequestError('网络异常')
        return page === 1 ? [`${filter}1`, `${filter}2`] : [`${filter}3`]
      },
    }),
  )!
  await Promise.resolve()
  await list.more()
  // The second page has one row where two fit, which marks the end of the list.
  expect([list.rows.value, list.ended.value]).toEqual([['asc1', 'asc2', 'asc3'], true])

  order = 'desc'
  offline = true
  await list.reload()
  expect([list.rows.value.length, list.failed.value, feedback.toast?.text]).toEqual([3, '网络异常', '网络异常'])
  offline = false
  // After a failed reload, `more` repeats the reload instead of fetching the next page, so the old
  // rows give way to those of the new filter.
  await list.more()
  expect([list.rows.value, list.failed.value]).toEqual([['desc1', 'desc2'], ''])
})

test.each([
  ['the server has dropped too', [2], [1, 3, 4, 5, 6, 7]],
  ['are more than a page', [1, 2, 3, 4], [5, 6, 7]],
  ['the server still sends', [], [1, 3, 4, 5, 6, 7]],
])('no row is skipped or comes back after removing rows that %s', async (_, dropped, left) => {
  let onServer = [1, 2, 3, 4, 5, 6, 7]
  const list = effectScope().run((): Paged<number> =>
    usePaged({ size: 2, key: (row) => row, load: async ({ page }) => onServer.slice(page * 2 - 2, page * 2) }),
  )!
  await Promise.resolve()
  await list.more()

  // Four rows are loaded, so page 3 would be next. Once the server has dropped row 2, its page 3
  // is 6 and 7, and going on there would skip row 5.
  onServer = onServer.filter((row) => !dropped.includes(row))
  for (const row of dropped.length ? dropped : [2]) list.remove(row)
  while (!list.ended.value) await list.more()
  expect(list.rows.value).toEqual(left)
})

test.each([
  ['all it is asked for', Infinity],
  ['at most four rows at once', 4],
])('a reload keeps the place with a server that sends %s', async (_, most) => {
  const onServer = [1, 2, 3, 4, 5, 6, 7]
  const list = effectScope().run((): Paged<number> =>
    usePaged({
      size: 2,
      key: (row) => row,
      load: async ({ page, size }) => onServer.slice((page - 1) * size, (page - 1) * size + Math.min(size, most)),
    }),
  )!
  await Promise.resolve()
  await list.more()
  await list.more()
  onServer.unshift(0)
  await list.reload()
  // Six rows were on show, so the reload asks for six. If the server sends four at most, the list
  // must go on right after those four, or rows would be missing below.
  expect(list.rows.value).toEqual(onServer.slice(0, Math.min(6, most)))
  while (!list.ended.value) await list.more()
  expect(list.rows.value).toEqual(onServer)
  await list.reload({ toTop: true })
  expect(list.rows.value).toEqual([0, 1])
})

test('after a refresh that failed, trying again brings back as many rows as there were', async () => {
  let offline = false
  const load = async ({ page, size }: { page: number; size: number }) => {
    if (offline) throw new RequestError('网络异常')
    return Array.from({ length: size }, (_, place) => (page - 1) * size + place)
  }
  const list = effectScope().run((): Paged<number> => usePaged({ size: 2, key: (row) => row, load }))!
  await Promise.resolve()
  await list.more()
  await list.more()
  offline = true
  await list.reload()
  offline = false
  await list.more()
  // This server never runs out of rows, so the six come from the three pages loaded before the
  // failure.
  expect(list.rows.value).toEqual([0, 1, 2, 3, 4, 5])
})
