/** Tests how the app finds out, after a lost response, whether a list on the server contains what the user has sent. */

import { expect, test } from 'vitest'
import { createNewRowCheck } from '@/composables'
import { isSameText } from '@/utils/text'

interface Comment {
  /** Servers send the same id as a number in one response and as a string in the next. */
  id: number | string
  text: string
  isOwn: boolean
}

/** Counts as the same text as "加油" below, because servers remove emoji and change quotation marks. */
const SENT_TEXT = '加“油” 👍'
const SENT_AT = Date.now()
const PAGE_SIZE = 3

const oldComment: Comment = { id: 7, text: '加油', isOwn: true }
const otherUsersComments: Comment[] = [
  { id: 5, text: '加油', isOwn: false },
  { id: 6, text: '加油', isOwn: false },
]

interface Case {
  situation: string
  rowsBefore?: Comment[]
  rowsAfter: Comment[] | null
  wasReceived: boolean | 'unknown'
}

// The user has sent `SENT_TEXT`, and the response was lost. Is it among the rows that the server has now?
test.each<Case>([
  {
    situation: 'a new row has the same text',
    rowsBefore: [oldComment],
    rowsAfter: [{ id: '8', text: '加油', isOwn: true }, oldComment],
    wasReceived: true,
  },
  {
    situation: 'the server has escaped the text and removed the emoji',
    rowsBefore: [],
    rowsAfter: [{ id: 8, text: '加&quot;油&quot;<br/>', isOwn: true }],
    wasReceived: true,
  },
  {
    situation: 'there is no new row',
    rowsBefore: [oldComment],
    rowsAfter: [{ ...oldComment, id: '7' }],
    wasReceived: false,
  },
  {
    situation: 'the new row is from another user',
    rowsBefore: [oldComment],
    rowsAfter: [{ id: 8, text: '加油', isOwn: false }, oldComment],
    wasReceived: false,
  },
  {
    situation: 'a new row has another text, which may be the sent one after the server has censored it',
    rowsBefore: [oldComment],
    rowsAfter: [{ id: 8, text: '加**', isOwn: true }, oldComment],
    wasReceived: 'unknown',
  },
  {
    situation: 'a full page has no new row of the user, which may be on the next page',
    rowsBefore: [oldComment],
    rowsAfter: [oldComment, ...otherUsersComments], // PAGE_SIZE rows
    wasReceived: 'unknown',
  },
  {
    situation: 'a row has the same text, but the rows from before are not known',
    rowsBefore: undefined,
    rowsAfter: [oldComment],
    wasReceived: 'unknown',
  },
  { situation: 'the list is empty', rowsBefore: undefined, rowsAfter: [], wasReceived: false },
  { situation: 'the server sends no list', rowsBefore: [oldComment], rowsAfter: null, wasReceived: 'unknown' },
  {
    situation: 'the server sends an object in place of the list',
    rowsBefore: [oldComment],
    rowsAfter: {} as Comment[],
    wasReceived: 'unknown',
  },
])('wasReceived is $wasReceived if $situation', async ({ rowsBefore, rowsAfter, wasReceived }) => {
  const lostResponseCheck = createNewRowCheck<string, Comment>({
    getRowsBefore: () => rowsBefore,
    fetchRows: async () => rowsAfter,
    pageSize: PAGE_SIZE,
    getKey: ({ id }) => id,
    isOwn: ({ isOwn }) => isOwn,
    matches: ({ text }, sentText) => isSameText(text, sentText),
  })
  const snapshot = await lostResponseCheck.takeSnapshot(SENT_TEXT)
  expect(await lostResponseCheck.wasReceived(SENT_TEXT, snapshot, SENT_AT)).toBe(wasReceived)
})

const RICE = { name: '米饭', grams: 200 }
const APPLE = { name: '苹果', grams: 100 }

// The user already had rice and an apple in the list, and has sent another apple.
test.each([
  { situation: 'the list is unchanged', foodsAfter: [RICE, APPLE], wasReceived: false },
  { situation: 'there is a second equal row', foodsAfter: [APPLE, RICE, APPLE], wasReceived: true },
  {
    situation: 'the server has combined both apples into one row',
    foodsAfter: [RICE, { ...APPLE, grams: 200 }],
    wasReceived: true,
  },
  {
    situation: 'only another row has changed',
    foodsAfter: [{ ...RICE, grams: 300 }, APPLE],
    wasReceived: 'unknown',
  },
])('for rows without ids, wasReceived is $wasReceived if $situation', async ({ foodsAfter, wasReceived }) => {
  const lostResponseCheck = createNewRowCheck({
    getRowsBefore: () => [RICE, APPLE],
    fetchRows: async () => foodsAfter,
    matches: ({ name }, sentName: string) => name === sentName,
  })
  const snapshot = await lostResponseCheck.takeSnapshot('苹果')
  expect(await lostResponseCheck.wasReceived('苹果', snapshot, SENT_AT)).toBe(wasReceived)
})

test('the check finds a row only once, even if the list on screen was not reloaded in between', async () => {
  const lostResponseCheck = createNewRowCheck({
    getRowsBefore: () => [], // The list on screen wasn't reloaded after the first submission.
    fetchRows: async () => [{ id: 1, text: '你好' }],
    getKey: ({ id }) => id,
    matches: ({ text }, sentText: string) => text === sentText,
  })
  const firstSnapshot = await lostResponseCheck.takeSnapshot('你好')
  expect(await lostResponseCheck.wasReceived('你好', firstSnapshot, SENT_AT)).toBe(true)
  const secondSnapshot = await lostResponseCheck.takeSnapshot('你好')
  expect(await lostResponseCheck.wasReceived('你好', secondSnapshot, SENT_AT)).toBe(false)
})
