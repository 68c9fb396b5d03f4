import { expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { RequestError } from '@/apis/http'
import PagedList from '@/components/list/PagedList.vue'
import { usePagedList, type PagedListState } from '@/composables'
import { runInPage } from '../support/runInPage'

/** Reports each observed element as visible, so that the user always seems to be at the end of the list. */
class AlwaysVisibleObserver {
  constructor(private callback: (entries: Array<{ isIntersecting: boolean }>) => void) {}
  observe() {
    this.callback([{ isIntersecting: true }])
  }
  unobserve() {}
  disconnect() {}
}

function swipe(fromY: number, toY: number) {
  const list = document.querySelector('.paged')!
  list.dispatchEvent(Object.assign(new Event('touchstart'), { changedTouches: [{ clientY: fromY }] }))
  list.dispatchEvent(Object.assign(new Event('touchend'), { changedTouches: [{ clientY: toY }] }))
}

test('after an error, the list loads the next page only when the user swipes up', async () => {
  const load = vi
    .fn<() => Promise<number[]>>()
    .mockResolvedValueOnce([1, 2]) // A full page, so the list goes on with the next one.
    .mockRejectedValueOnce(new RequestError('网络异常'))
    .mockResolvedValueOnce([3])
  vi.stubGlobal('IntersectionObserver', AlwaysVisibleObserver)
  let list!: PagedListState<number>
  function setUp() {
    list = usePagedList({ load, getKey: (row: number) => row, size: 2 })
  }
  const renderList = () => h(PagedList<number>, { list }, { row: () => '一行' })
  await runInPage(setUp, { component: renderList })
  await vi.waitFor(() => expect(list.errorMessage.value).toBe('网络异常'))
  swipe(400, 395) // A tap.
  swipe(400, 500) // A swipe down.
  await nextTick()
  expect(load).toHaveBeenCalledTimes(2)
  swipe(400, 300) // A swipe up.
  await vi.waitFor(() => expect(list.rows.value).toEqual([1, 2, 3]))
})
