import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { RequestError } from '@/apis/http'
import PagedList from '@/components/list/PagedList.vue'
import { usePagedList, type PagedListState } from '@/composables'
import { runInPage } from '../support/runInPage'

/** The list's end is always in sight. */
class InSight {
  constructor(private heard: (seen: object[]) => void) {}
  observe() {
    this.heard([{ isIntersecting: true }])
  }
  unobserve() {}
  disconnect() {}
}

function swipe(from: number, to: number) {
  const box = document.querySelector('.paged')!
  box.dispatchEvent(Object.assign(new Event('touchstart'), { changedTouches: [{ clientY: from }] }))
  box.dispatchEvent(Object.assign(new Event('touchend'), { changedTouches: [{ clientY: to }] }))
}

test('a further page that failed is asked for again by a pull upwards, and by no other touch', async () => {
  const load = vi.fn<() => Promise<number[]>>()
  load.mockResolvedValueOnce([1, 2]).mockRejectedValueOnce(new RequestError('网络异常')).mockResolvedValueOnce([3])
  let list!: PagedListState<number>
  await runInPage(
    () => {
      vi.stubGlobal('IntersectionObserver', InSight)
      list = usePagedList({ load, key: (row: number) => row, size: 2 })
    },
    { component: () => h(PagedList<number>, { list }, { row: () => '一行' }) },
  )
  await vi.waitFor(() => expect(list.errorMessage.value).toBe('网络异常'))
  swipe(400, 395)
  swipe(400, 500)
  expect(load).toHaveBeenCalledTimes(2)
  swipe(400, 300)
  await vi.waitFor(() => expect(list.rows.value).toEqual([1, 2, 3]))
})
