/*
 * Mounts an indexed list with three fixed letter groups and checks its letter index, its taps and
 * its optional row selection. `renderList` plays the parent component: it keeps the selected ids
 * in a ref, passes them down and writes back each update, so a tap travels through the list to the
 * ref and returns as a changed prop. The tests then look at the ref, the `select` spy and the rows
 * in the document.
 */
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
/**
 * The group "B" is empty on purpose: it must not appear in the index, so the expected letters are
 * "A" and "#".
 */
const GROUPS = [
  { letter: 'A', rows: [ANAN] },
  { letter: 'B', rows: [] },
  { letter: '#', rows: [XIAOMING] },
]

/**
 * Renders the list. If `initiallySelectedIds` is given, the user can select several rows. Without it, the rows are just
 * buttons. In both cases, the list emits `select` for each tap.
 */
async function renderList(initiallySelectedIds?: number[]) {
  // Without an argument this stays undefined, and that is what makes the list treat its rows as
  // plain buttons.
  const selectedIds = ref(initiallySelectedIds)
  const onSelect = vi.fn()
  await renderOnPage(() =>
    h(
      IndexedList<Person>,
      {
        groups: GROUPS,
        selectedIds: selectedIds.value,
        'onUpdate:selectedIds': (ids?: number[]) => {
          // The render function reads this ref, so the assignment triggers a new render with the
          // new ids.
          selectedIds.value = ids
        },
        onSelect,
      },
      { row: ({ row }: { row: Person }) => row.name },
    ),
  )
  return { selectedIds, onSelect }
}

function getRow({ name }: Person): HTMLElement {
  const rows = [...document.querySelectorAll<HTMLElement>('.row')]
  // Matches by part of the text, so the names in `GROUPS` must not contain one another.
  return rows.find((row) => row.textContent.includes(name))!
}

test('the index contains only the initial letters that have rows', async () => {
  await renderList()
  const letters = [...document.querySelectorAll('nav button')].map((button) => button.textContent)
  expect(letters).toEqual(['A', '#'])
})

test('if rows cannot be selected, a tap only emits `select`', async () => {
  const { onSelect } = await renderList()
  getRow(ANAN).click()
  // `aria-checked` is read from the document, so a pending render has to finish first.
  await nextTick()
  expect(onSelect).toHaveBeenCalledWith(ANAN, 'A')
  expect(getRow(ANAN).hasAttribute('aria-checked')).toBe(false)
})

test('if rows can be selected, a tap selects the row and emits `select`, and a second tap deselects it', async () => {
  const { selectedIds, onSelect } = await renderList([XIAOMING.id])
  getRow(ANAN).click()
  await nextTick()
  // The new id goes to the end: [2] becomes [2, 1] after the first tap, and [2] again after the
  // second.
  expect(selectedIds.value).toEqual([XIAOMING.id, ANAN.id])
  expect(getRow(ANAN).getAttribute('aria-checked')).toBe('true')
  expect(onSelect).toHaveBeenCalledWith(ANAN, 'A')

  getRow(ANAN).click()
  await nextTick()
  expect(selectedIds.value).toEqual([XIAOMING.id])
})
