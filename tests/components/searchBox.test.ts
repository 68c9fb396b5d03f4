import { afterEach, expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import SearchBox from '@/components/SearchBox.vue'
import { formatText } from '@/utils/text'

async function searchBox(props: object) {
  vi.useFakeTimers()
  const host = document.createElement('div')
  const searches: string[] = []
  createApp(SearchBox, { placeholder: '搜索', onSearch: (word: string) => searches.push(word), ...props }).mount(host)
  await nextTick()
  const field = host.querySelector('input')!
  const fire = (name: string) => field.dispatchEvent(new Event(name, { bubbles: true, cancelable: true }))
  const type = (text: string) => {
    field.value = text
    fire('input')
  }
  return { field, searches, fire, type }
}
afterEach(() => {
  vi.useRealTimers()
})

test('pinyin is neither cleaned nor searched for until it is composed', async () => {
  const { field, searches, fire, type } = await searchBox({ searchDelayMs: 500, sanitize: formatText })
  type('早')
  fire('compositionstart')
  type('早 can dian')
  await vi.advanceTimersByTimeAsync(900)
  expect([field.value, searches]).toEqual(['早 can dian', []])
  type('早 餐😀')
  fire('compositionend')
  await vi.advanceTimersByTimeAsync(500)
  expect([field.value, searches]).toEqual(['早餐', ['早餐']])
})

test('the key searches at once, and only once', async () => {
  const { searches, fire, type } = await searchBox({ searchDelayMs: 500 })
  type(' 发烧 ')
  fire('submit')
  await vi.advanceTimersByTimeAsync(900)
  expect(searches).toEqual(['发烧'])
})
