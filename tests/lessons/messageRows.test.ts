/** Tests how the list below a lesson shows a single message. */

import { expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { loadMessages } from '@/apis/lessons'
import type { LessonMessage } from '@/apis/records/lessonMessages'
import MessageBoard from '@/features/lessons/board/MessageBoard.vue'
import { renderOnPage } from '../support/renderOnPage'

// The factory replaces the whole module, so a test that needs another function of it has to add
// that function here.
vi.mock('@/apis/lessons', () => ({ loadMessages: vi.fn() }))

/** Longer texts are collapsed at first. */
const MAX_COLLAPSED_LENGTH = 60

/** Shows a message board with one message for each argument, and returns the rows on screen. */
async function renderRows(...messages: Array<Partial<LessonMessage>>) {
  // The ids count up from 1 in the order of the arguments, which keeps them unique unless a test
  // passes its own `homeworkId`.
  const userMessageList = messages.map((fields, index) => ({ homeworkId: index + 1, messageUserId: 5, ...fields }))
  vi.mocked(loadMessages).mockResolvedValue({ userMessageList })
  await renderOnPage(() => h(MessageBoard, { title: '学员作业', pkId: '7', type: 'course' }))
  // Waits for the first row, so at least one of the messages must be visible. With hidden messages
  // only, this would time out.
  await vi.waitFor(() => expect(document.querySelector('.message')).not.toBeNull())
  return [...document.querySelectorAll<HTMLElement>('.message')]
}
const getText = (row: HTMLElement, selector: string) => row.querySelector(selector)?.textContent
const getAuthorName = (row: HTMLElement) => getText(row, 'b')

test('a message can lack its text, its time and the number of likes', async () => {
  const [row] = await renderRows({})
  expect(row.querySelector('.like')!.getAttribute('aria-label')).toBe('点赞 0')
  expect(row.querySelector('time')).toBeNull()
  // The element exists but is empty. If it were missing, `getText` would return undefined instead.
  expect(getText(row, '.text')).toBe('')
})

test('the time of a message has a fixed format', async () => {
  // Months start at 0, so this is January. The date is built in local time, so the expected text
  // is the same in any time zone as long as the list formats local time too.
  const [row] = await renderRows({ writeTime: new Date(2026, 0, 2, 3, 4, 5).getTime() })
  expect(getText(row, 'time')).toBe('2026-01-02 03:04:05')
})

test('the list leaves out messages that a moderator has hidden', async () => {
  // The mock returns both messages, so the list itself has to drop the one with `shield`.
  const rows = await renderRows({ homeworkContent: '学了就用' }, { shield: true })
  expect(rows).toHaveLength(1)
})

// Seven characters are the limit. Of eight, the first seven stay and the last is replaced by three
// dots.
test.each([
  { length: 'seven characters', nickName: '七个字的名字啊', shownName: '七个字的名字啊' },
  { length: 'eight characters', nickName: '八个字的名字啊啊', shownName: '八个字的名字啊...' },
])('a name of $length is shown as "$shownName"', async ({ nickName, shownName }) => {
  const [row] = await renderRows({ nickName })
  expect(getAuthorName(row)).toBe(shownName)
})

// The emoji have a `length` of 80 together, which is above 60. The text only stays whole if the
// list counts characters and not UTF-16 units.
test.each([
  { length: '60 characters', homeworkContent: '六'.repeat(MAX_COLLAPSED_LENGTH) },
  { length: '40 emoji, each of which has a length of 2', homeworkContent: '👍'.repeat(40) },
])('a text of $length is shown completely', async ({ homeworkContent }) => {
  const [row] = await renderRows({ homeworkContent })
  expect(getText(row, '.text')).toBe(homeworkContent)
  expect(row.querySelector('.fold')).toBeNull()
})

test('a text of more than 60 characters is collapsed until the user expands it', async () => {
  // With 61 characters, this is the shortest text that is collapsed: 60 of them remain, followed
  // by three dots.
  const homeworkContent = '长'.repeat(MAX_COLLAPSED_LENGTH + 1)
  const [row] = await renderRows({ homeworkContent })
  expect(getText(row, '.text')).toBe(`${'长'.repeat(MAX_COLLAPSED_LENGTH)}...`)
  row.querySelector<HTMLElement>('.fold')!.click()
  // Vue updates the page asynchronously, so the old text would still be there right after the
  // click.
  await nextTick()
  expect(getText(row, '.text')).toBe(homeworkContent)
})
