import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import IndexedList from '@/components/list/IndexedList.vue'

const groups = [
  { letter: 'A', data: [{ id: 1, studentName: '安安' }] },
  { letter: 'B', data: [] },
  { letter: '#', data: [{ id: 2, studentName: '3号' }] },
]

test.each([
  [undefined, undefined],
  [[2], [2, 1]],
])('a tap on a row with %s picked', async (before, after) => {
  const picked = ref<Array<number | string> | undefined>(before)
  const chosen = vi.fn()
  const box = document.createElement('div')
  createApp(() =>
    h(
      IndexedList,
      {
        groups,
        picked: picked.value,
        'onUpdate:picked': (ids: Array<number | string> | undefined) => {
          picked.value = ids
        },
        onChoose: chosen,
      },
      { row: ({ row }: { row: { id: number | string } }) => `${row.id}号` },
    ),
  ).mount(box)
  // A letter without names is left out.
  expect([...box.querySelectorAll('nav button')].map((letter) => letter.textContent)).toEqual(['A', '#'])
  const row = box.querySelector<HTMLElement>('.row')!
  row.click()
  await nextTick()
  expect([picked.value, row.getAttribute('aria-checked')]).toEqual([after, after ? 'true' : null])
  expect(chosen).toHaveBeenCalledWith(groups[0].data[0], 'A')
})
