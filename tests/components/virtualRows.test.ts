import { expect, test } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { useVirtualRows } from '@/components/list/useVirtualRows'
import { runInPage } from '../support/runInPage'

const ROW_COUNT = 500
const ROW_HEIGHT = 10

test('the list renders the rows near the screen, even if they were loaded before the list appeared', async () => {
  const keys = Array.from({ length: ROW_COUNT }, (_, index) => String(index))
  const scrollingList = document.createElement('div')
  const container = shallowRef<HTMLElement | null>(null)
  const { range } = await runInPage(() =>
    useVirtualRows({
      getKeys: () => keys,
      getContainer: () => container.value,
      getScroller: () => scrollingList,
      estimateRowHeight: () => ROW_HEIGHT,
    }),
  )
  container.value = scrollingList
  await nextTick()
  // In this test, the visible part has no height. Rows are rendered up to 600 px below it.
  const end = 600 / ROW_HEIGHT
  expect(range.value).toEqual({ start: 0, end, paddingTop: 0, paddingBottom: (ROW_COUNT - end) * ROW_HEIGHT })
})
