import { expect, test } from 'vitest'
import { onMounted } from 'vue'
import { relaunch, topPage, usePage } from '@/navigation'
import { runInPage } from '../support/runInPage'

test('a page knows what it scrolls in when it is mounted, also the second time, when its code is here', async () => {
  const known: Array<string | undefined> = []
  await runInPage(() => {
    const page = usePage()
    onMounted(() => known.push(page.scroller?.className))
  })
  await relaunch(topPage.value!.path)
  expect(known).toEqual(['scroller', 'scroller'])
})
