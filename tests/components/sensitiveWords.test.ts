import { expect, test, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import SensitiveWords from '@/components/prompts/SensitiveWords.vue'
import { renderOnPage } from '../support/renderOnPage'

test('the hint shows rejected words with the text around them, and keeps them until there are new ones', async () => {
  const props = reactive({ show: true, text: '本品包治百病<b>真的</b>', words: ['包治百病'] })
  await renderOnPage(() => h(SensitiveWords, props))
  const getHint = () => document.querySelector('[role=alert]')!.textContent
  // HTML in the user's text is shown as text. The component for rich text is loaded on demand.
  await vi.waitFor(() => expect(getHint()).toContain('包治百病<b>真的</b>'), { timeout: 10_000 })

  props.words = []
  await nextTick()
  expect(getHint()).toContain('包治百病')
})
