import { expect, test, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import IndexedList from '@/components/list/IndexedList.vue'
import { renderOnPage } from '../support/renderOnPage'

interface Person {
  id: number
  name: string
}
const ANAN = { id: 1, name: '安安' }
const XIAOMING = { id: 2, name: '☆小明' } // Listed under "#", because the name doesn't begin with a letter.
const GROUPS = [
  { letter: 'A', rows: [ANAN] },
  { letter: 'B', rows: [] },
  { letter: '#', rows: [XIAOMING] },
]

/** With `initiallySelectedIds`, the user can select several rows. Without them, the rows are just buttons. */
async function renderList(initiallySelectedIds?: number[]) {
  const selectedIds = ref(initiallySelectedIds)
  const onSelect = vi.fn()
  await renderOnPage(() =>
    h(
      IndexedList<Person>,
      {
        groups: GROUPS,
        selectedIds: selectedIds.value,
        'onUpdate:selectedIds': (ids?: number[]) => {
          selectedIds.value = ids
        },
        onSelect,
      },
      { row: ({ row }: { row: Person }) => row.name },
    ),
  )
  const rows = [...document.querySelectorAll<HTMLElement>('.row')]
  const ananRow = rows.find((row) => row.textContent.includes(ANAN.name))!
  return { selectedIds, onSelect, ananRow }
}

test('lists the initial letters that have rows', async () => {
  await renderList()
  const letters = [...document.querySelectorAll('nav button')].map((button) => button.textContent)
  expect(letters).toEqual(['A', '#'])
})

test('if rows cannot be selected, a tap only reports the row', async () => {
  const { onSelect, ananRow } = await renderList()
  ananRow.click()
  await nextTick()
  expect(onSelect).toHaveBeenCalledWith(ANAN, 'A')
  expect(ananRow.hasAttribute('aria-checked')).toBe(false)
})

test('if rows can be selected, a tap selects the row and reports it, and a second tap deselects it', async () => {
  const { selectedIds, onSelect, ananRow } = await renderList([XIAOMING.id])
  ananRow.click()
  await nextTick()
  expect(selectedIds.value).toEqual([XIAOMING.id, ANAN.id])
  expect(ananRow.getAttribute('aria-checked')).toBe('true')
  expect(onSelect).toHaveBeenCalledWith(ANAN, 'A')

  ananRow.click()
  await nextTick()
  expect(selectedIds.value).toEqual([XIAOMING.id])
})
