/** The course map: which learning days belong to which subject, and in which order they appear. */

import { expect, test } from 'vitest'
import type { ZarvicLearningDay, ZarvicLearningOverview, ZarvicSubject } from '@/apis/records/programme'
import { formatDayRange } from '@/features/programme/home/subjects'
import { buildCourseMap } from '@/features/programme/structure'

/** Creates a subject that lists the days with these ids. */
const createSubject = (id: string, ...dayIds: number[]): ZarvicSubject => ({
  id,
  name: id,
  learningDays: dayIds.map((dayId) => ({ id: dayId })),
})

/** Creates a day in March 2024. Its id, from 1 to 9, is also its date. */
const createDay = (id: number, fields: Partial<ZarvicLearningDay> = {}) => ({ id, date: `2024-03-0${id}`, ...fields })

/**
 * Returns the keys of the map's nodes. `subject:A:2` stands for the days of subject A from day 2 on, and `day:3` for a
 * day without a subject.
 */
const getNodeKeys = (overview: ZarvicLearningOverview) =>
  buildCourseMap(overview).flowNodes.map(({ nodeKey }) => nodeKey)

test('the map is sorted by date, and splits a subject that is interrupted by another day', () => {
  const { flowNodes } = buildCourseMap({
    subjects: [createSubject('A', 1, 2, 4)],
    learningDays: [createDay(4), createDay(1), createDay(2), createDay(3)],
  })
  expect(flowNodes).toMatchObject([
    { nodeKey: 'subject:A:1', continuation: false, learningDays: [{ id: 1 }, { id: 2 }] },
    { nodeKey: 'day:3' },
    { nodeKey: 'subject:A:4', continuation: true, learningDays: [{ id: 4 }] },
  ])
})

test('a day belongs to the subject in its own `subjectId`, even if another subject lists the day', () => {
  const dayWithoutSubject = createDay(1, { subjectId: null })
  const dayOfSubjectB = createDay(2, { subjectId: ' B ' }) // Spaces around an id are ignored.
  const nodeKeys = getNodeKeys({
    subjects: [createSubject('A', 1, 2, 3), createSubject('B')],
    learningDays: [dayWithoutSubject, dayOfSubjectB, createDay(3)],
  })
  expect(nodeKeys).toEqual(['day:1', 'subject:B:2', 'subject:A:3'])
})

test.each([
  {
    position: 'before the subject that follows it in the list',
    subjects: [createSubject('A', 2), createSubject('B'), createSubject('C', 1)],
    nodeKeys: ['subject:B:empty', 'subject:C:1', 'subject:A:2'],
  },
  {
    position: 'after the last subject on the map if it is the last in the list',
    subjects: [createSubject('A', 1), createSubject('B')],
    nodeKeys: ['subject:A:1', 'subject:B:empty', 'day:2'],
  },
])('a subject without days is shown $position', ({ subjects, nodeKeys }) => {
  expect(getNodeKeys({ subjects, learningDays: [createDay(1), createDay(2)] })).toEqual(nodeKeys)
})

test.each([
  {
    reason: 'two subjects have the same id, once as a string and once as a number',
    subjects: [createSubject('7'), { id: 7, name: '科目二' }],
    learningDays: [],
  },
  {
    reason: 'a day has an unknown subject',
    subjects: [createSubject('A')],
    learningDays: [createDay(1, { subjectId: 9 })],
  },
  {
    reason: 'two subjects list the same day',
    subjects: [createSubject('A', 1), createSubject('B', 1)],
    learningDays: [createDay(1)],
  },
])('an error is shown instead of the map if $reason', ({ subjects, learningDays }) => {
  const { error, flowNodes } = buildCourseMap({ subjects, learningDays })
  expect(error).toBe('课程科目数据暂未同步，请重新加载。')
  expect(flowNodes).toEqual([])
})

test.each([
  { dayNumbers: [1, 2, 3], text: '（含第1~3学习日）' },
  { dayNumbers: [2, 5], text: '（含第2、5学习日）' },
  { dayNumbers: [4], text: '（含第4学习日）' },
  { dayNumbers: [], text: '' },
])('the days $dayNumbers of a subject are shown as "$text"', ({ dayNumbers, text }) => {
  expect(formatDayRange(dayNumbers)).toBe(text)
})
