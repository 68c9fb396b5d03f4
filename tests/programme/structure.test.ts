import { describe, expect, test } from 'vitest'
import type { ZarvicLearningDay, ZarvicSubject } from '@/apis/records/programme'
import { zarvicLearningSections } from '@/features/programme/dayRows'
import { describeToday } from '@/features/programme/home/days'
import { formatDayRange } from '@/features/programme/home/subjects'
import { zarvicCourseStructure } from '@/features/programme/structure'
import { createContent, createMeeting } from './contentFactory'

/** Creates a subject that lists the days with these ids. */
const createSubject = (id: string, ...dayIds: number[]): ZarvicSubject => ({
  id,
  name: id,
  learningDays: dayIds.map((dayId) => ({ id: dayId })),
})
/** The date follows from the id. */
const createDay = (id: number, fields: Partial<ZarvicLearningDay> = {}) => ({ id, date: `2024-03-0${id}`, ...fields })

describe('the course map', () => {
  test('is sorted by date, and splits a subject that is interrupted by other days', () => {
    const { flowNodes } = zarvicCourseStructure({
      subjects: [createSubject('A', 1, 2, 3, 5), createSubject('B'), createSubject('C')],
      learningDays: [
        createDay(5),
        createDay(1),
        createDay(2),
        // The fields of a day win over the lists of the subjects.
        createDay(3, { subjectId: null }),
        createDay(4, { subjectId: ' B ' }),
      ],
    })
    expect(flowNodes).toMatchObject([
      { nodeKey: 'subject:A:1', continuation: false, learningDays: [{ id: 1 }, { id: 2 }] },
      { nodeKey: 'day:3' },
      { nodeKey: 'subject:B:4', continuation: false },
      { nodeKey: 'subject:A:5', continuation: true },
      { nodeKey: 'subject:C:empty' },
    ])
  })

  test.each([
    {
      position: 'before the next later subject',
      subjects: [createSubject('A', 2), createSubject('B'), createSubject('C', 1)],
      nodeKeys: ['subject:B:empty', 'subject:C:1', 'subject:A:2'],
    },
    {
      position: 'after the last earlier subject',
      subjects: [createSubject('A', 1), createSubject('B')],
      nodeKeys: ['subject:A:1', 'subject:B:empty', 'day:2'],
    },
  ])('shows a subject without days $position', ({ subjects, nodeKeys }) => {
    const { flowNodes } = zarvicCourseStructure({ subjects, learningDays: [createDay(1), createDay(2)] })
    expect(flowNodes.map(({ nodeKey }) => nodeKey)).toEqual(nodeKeys)
  })

  test.each([
    {
      reason: 'two subjects have the same id',
      subjects: [createSubject('7'), { id: 7, name: 'x' }],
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
  ])('shows an error if $reason', ({ subjects, learningDays }) => {
    const structure = zarvicCourseStructure({ subjects, learningDays })
    expect(structure.error).not.toBe('')
    expect(structure.flowNodes).toEqual([])
  })
})

test.each([
  { dayNumbers: [1, 2, 3], text: '（含第1~3学习日）' },
  { dayNumbers: [2, 5], text: '（含第2、5学习日）' },
  { dayNumbers: [4], text: '（含第4学习日）' },
  { dayNumbers: [], text: '' },
])('the days $dayNumbers of a subject are shown as "$text"', ({ dayNumbers, text }) => {
  expect(formatDayRange(dayNumbers)).toBe(text)
})

describe('the learning tab', () => {
  const contents = [
    createContent({ id: 1, homeworkEnabled: true, completionStatus: 'COMPLETED' }),
    { ...createMeeting(), id: 2, homeworkEnabled: true, homeworkStatus: 'COMMENTED' as const },
    createContent({ id: 3 }),
  ]
  const today = createDay(5, { contents })
  const overview = {
    subjects: [{ ...createSubject('科目一', 5), growthDescription: '学会倾听' }],
    learningDays: [createDay(4), today],
  }

  test('has a section of its own for a meeting, which contains its homework', () => {
    const sections = zarvicLearningSections(today)
    const rowKeys = sections.map(({ rows }) => rows.map(({ key }) => key))
    expect(rowKeys).toEqual([['1', '1-homework'], ['2'], ['3']])
  })
  test('counts the homework of a meeting as a task, but not the meeting itself', () => {
    expect(describeToday(overview, today).tasks).toEqual({ completed: 2, total: 4 })
  })
  test('has the subject of the day in its heading', () => {
    expect(describeToday(overview, today)).toMatchObject({
      heading: '第2天 · 学会倾听',
      subheading: '科目一 · 3月5日 周二',
    })
  })
  test('has only the day in its heading if the day has no subject', () => {
    const dayWithoutSubject = { ...today, subjectId: null, subjectName: 'x' }
    expect(describeToday(overview, dayWithoutSubject)).toMatchObject({ heading: '第2天', subheading: '3月5日 周二' })
  })
})
