/** The answers in the form for an archive entry. The answer to a question with options is the index of the option. */

import { describe, expect, test } from 'vitest'
import { ARCHIVE_QUESTION_TYPE } from '@/apis/records/archives'
import { isAnswered, getSavedAnswer, toggleOption, insertFiles } from '@/pages/profile/addFile/answers'

describe('a saved answer', () => {
  test.each([
    { title: 'can be the first option', type: ARCHIVE_QUESTION_TYPE.SINGLE, saved: '0', content: '0' },
    { title: 'loses an option that no longer exists', type: ARCHIVE_QUESTION_TYPE.SINGLE, saved: '7', content: '' },
    {
      title: 'keeps the options that still exist',
      type: ARCHIVE_QUESTION_TYPE.MULTIPLE,
      saved: '0,9,2',
      content: '0,2',
    },
    { title: 'can be a text that consists of digits', type: ARCHIVE_QUESTION_TYPE.TEXT, saved: '7', content: '7' },
  ])('$title', ({ type, saved, content }) => {
    const question = { id: 1, type, issuesContent: ['甲', '乙', '丙'], fillInOptionList: saved }
    expect(getSavedAnswer(question).content).toBe(content)
  })
})

test('the first option counts as an answer', () => {
  expect(isAnswered({ id: 1, type: ARCHIVE_QUESTION_TYPE.SINGLE, content: 0 })).toBe(true)
})

test('selected options are sorted, and a second tap deselects an option', () => {
  expect(toggleOption('2', 0)).toBe('0,2')
  expect(toggleOption('0', 0)).toBe('')
})

test('new pictures replace the saved ones in all answers, and a video without a new file stays', () => {
  const answers = [
    { id: 1, type: ARCHIVE_QUESTION_TYPE.PICTURES, content: 'saved' },
    { id: 2, type: ARCHIVE_QUESTION_TYPE.PICTURES, content: 'saved' },
    { id: 3, type: ARCHIVE_QUESTION_TYPE.VIDEO, content: 'saved' },
  ]
  const contents = insertFiles(answers, ['a', 'b'], []).map(({ content }) => content)
  expect(contents).toEqual(['a,b', 'a,b', 'saved'])
})
