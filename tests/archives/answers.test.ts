/**
 * The answers in the form for an archive entry. The answer to a question with options is the index of the option: the
 * server sends a text, and the form may also contain a number.
 */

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
  ])('a saved answer $title', ({ type, saved, content }) => {
    // `issuesContent` contains the options, and `fillInOptionList` the saved answer.
    const question = { id: 1, type, issuesContent: ['甲', '乙', '丙'], fillInOptionList: saved }
    expect(getSavedAnswer(question).content).toBe(content)
  })
})

test('the first option counts as an answer, although its index is 0', () => {
  expect(isAnswered({ id: 1, type: ARCHIVE_QUESTION_TYPE.SINGLE, content: 0 })).toBe(true)
})

test('selected options are sorted, and a second tap deselects an option', () => {
  expect(toggleOption('2', 0)).toBe('0,2')
  expect(toggleOption('0', 0)).toBe('')
})

// The form has one list of pictures, which belongs to every question about pictures.
test('new pictures replace the saved ones in all answers, and a video without a new file stays', () => {
  const answers = [
    { id: 1, type: ARCHIVE_QUESTION_TYPE.PICTURES, content: 'saved' },
    { id: 2, type: ARCHIVE_QUESTION_TYPE.PICTURES, content: 'saved' },
    { id: 3, type: ARCHIVE_QUESTION_TYPE.VIDEO, content: 'saved' },
  ]
  const newPictures = ['a', 'b']
  const newVideos: string[] = []
  const contents = insertFiles(answers, newPictures, newVideos).map(({ content }) => content)
  expect(contents).toEqual(['a,b', 'a,b', 'saved'])
})
