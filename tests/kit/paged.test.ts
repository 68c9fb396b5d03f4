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
  expect([list.rows.value, list.ended.value]).toEqual([['asc1', 'asc2', 'asc3'], true])

  order = 'desc'
  offline = true
  await list.reload()
  expect([list.rows.value.length, list.failed.value, feedback.toast?.text]).toEqual([3, '网络异常', '网络异常'])
  offline = false
  await list.more()
  expect([list.rows.value, list.failed.value]).toEqual([['desc1', 'desc2'], ''])
})
