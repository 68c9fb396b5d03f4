import { expect, test, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import IndexedList from '@/components/list/IndexedList.vue'
import { renderOnPage } from '../support/renderOnPage'

type Id = number | string
const ANAN = { id: 1, name: '安安' }
const THREE = { id: 2, name: '3号' }
const GROUPS = [
  { letter: 'A', data: [ANAN] },
  { letter: 'B', data: [] },
  { letter: '#', data: [THREE] },
]

async function renderList(selectedIds?: Id[]) {
  const selection = ref<Id[] | undefined>(selectedIds)
  const onChoose = vi.fn()
  await renderOnPage(() =>
    h(
      IndexedList,
      {
        groups: GROUPS,
        picked: selection.value,
        'onUpdate:picked': (ids: Id[] | undefined) => {
          selection.value = ids
        },
        onChoose,
      },
      { row: ({ row }: { row: { id: Id } }) => `${row.id}号` },
    ),
  )
  const firstRow = document.querySelector<HTMLElement>('.row')!
  return { selection, onChoose, firstRow }
}

test('lists the initial letters that have rows', async () => {
  await renderList()
  const letters = [...document.querySelectorAll('nav button')].map((button) => button.textContent)
  expect(letters).toEqual(['A', '#'])
})

test('reports a tapped row', async () => {
  const { onChoose, firstRow } = await renderList()
  firstRow.click()
  await nextTick()
  expect(onChoose).toHaveBeenCalledWith(ANAN, 'A')
  expect(firstRow.hasAttribute('aria-checked')).toBe(false)
})

test('adds a tapped row to the selection', async () => {
  const { selection, onChoose, firstRow } = await renderList([THREE.id])
  firstRow.click()
  await nextTick()
  expect(selection.value).toEqual([THREE.id, ANAN.id])
  expect(firstRow.getAttribute('aria-checked')).toBe('true')
  expect(onChoose).toHaveBeenCalledWith(ANAN, 'A')
})
