import { expect, test } from 'vitest'
import { createNewRowCheck } from '@/composables'
import { isSameText } from '@/utils/text'

interface Comment {
  /** Servers send the same id as a number in one response and as a string in the next. */
  id: number | string
  text: string
  isOwn: boolean
}

const PAGE_SIZE = 3
const SENT_TEXT = '加“油” 👍'
const oldComment: Comment = { id: 7, text: '加油', isOwn: true }

interface Case {
  situation: string
  rowsBefore?: Comment[]
  rowsAfter: Comment[] | null
  wasReceived: boolean | 'unknown'
}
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
    situation: 'a new row has another text, which may be the changed one',
    rowsBefore: [oldComment],
    rowsAfter: [{ id: 8, text: '加**', isOwn: true }, oldComment],
    wasReceived: 'unknown',
  },
  {
    situation: 'a full page has no new row, which may be on the next page',
    rowsBefore: [oldComment],
    rowsAfter: [oldComment, { ...oldComment, id: 5, isOwn: false }, { ...oldComment, id: 6, isOwn: false }],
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
  expect(await lostResponseCheck.wasReceived(SENT_TEXT, snapshot)).toBe(wasReceived)
})

test('without ids, compares how many equal rows there are', async () => {
  interface Food {
    name: string
    grams?: number
  }
  const eatenFoods: Food[] = [{ name: '米饭' }, { name: '苹果', grams: 100 }]
  const lostResponseCheck = createNewRowCheck<string, Food>({
    getRowsBefore: () => [...eatenFoods],
    fetchRows: async () => eatenFoods,
    matches: ({ name }, sentName) => name === sentName,
  })
  const snapshot = await lostResponseCheck.takeSnapshot('苹果')
  expect(await lostResponseCheck.wasReceived('苹果', snapshot)).toBe(false)

  eatenFoods.unshift({ name: '苹果', grams: 100 })
  expect(await lostResponseCheck.wasReceived('苹果', snapshot)).toBe(true)

  // The server has combined the two apples into one row.
  eatenFoods.splice(0, 3, { name: '米饭' }, { name: '苹果', grams: 200 })
  expect(await lostResponseCheck.wasReceived('苹果', snapshot)).toBe(true)
  expect(await lostResponseCheck.wasReceived('米饭', snapshot)).toBe('unknown')
})

test('a row that an earlier check has found does not count as new again', async () => {
  const lostResponseCheck = createNewRowCheck({
    getRowsBefore: () => [],
    fetchRows: async () => [{ id: 1, text: '你好' }],
    getKey: ({ id }) => id,
    matches: ({ text }, sentText: string) => text === sentText,
  })
  expect(await lostResponseCheck.wasReceived('你好', await lostResponseCheck.takeSnapshot('你好'))).toBe(true)
  expect(await lostResponseCheck.wasReceived('你好', await lostResponseCheck.takeSnapshot('你好'))).toBe(false)
})
