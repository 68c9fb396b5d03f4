import { expect, test, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import IndexedList from '@/components/list/IndexedList.vue'
import { renderOnPage } from '../support/renderOnPage'

type Id = number | string
const ANAN = { id: 1, name: '安安' }
const THREE = { id: 2, name: '3号' }
const GROUPS = [
  { letter: 'A', rows: [ANAN] },
  { letter: 'B', rows: [] },
  { letter: '#', rows: [THREE] },
]

async function renderList(selectedIds?: Id[]) {
  const selection = ref<Id[] | undefined>(selectedIds)
  const onSelect = vi.fn()
  await renderOnPage(() =>
    h(
      IndexedList,
      {
        groups: GROUPS,
        selectedIds: selection.value,
        'onUpdate:selectedIds': (ids: Id[] | undefined) => {
          selection.value = ids
        },
        onSelect,
      },
      { row: ({ row }: { row: { id: Id } }) => `${row.id}号` },
    ),
  )
  const firstRow = document.querySelector<HTMLElement>('.row')!
  return { selection, onSelect, firstRow }
}

test('lists the initial letters that have rows', async () => {
  await renderList()
  const letters = [...document.querySelectorAll('nav button')].map((button) => button.textContent)
  expect(letters).toEqual(['A', '#'])
})

test('reports a tapped row', async () => {
  const { onSelect, firstRow } = await renderList()
  firstRow.click()
  await nextTick()
  expect(onSelect).toHaveBeenCalledWith(ANAN, 'A')
  expect(firstRow.hasAttribute('aria-checked')).toBe(false)
})

test('adds a tapped row to the selection', async () => {
  const { selection, onSelect, firstRow } = await renderList([THREE.id])
  firstRow.click()
  await nextTick()
  expect(selection.value).toEqual([THREE.id, ANAN.id])
  expect(firstRow.getAttribute('aria-checked')).toBe('true')
  expect(onSelect).toHaveBeenCalledWith(ANAN, 'A')
})
