/** What the home page shows for a content item: as a card on the learning tab, and as a row of the course map. */

import { describe, expect, test } from 'vitest'
import type { ZarvicContent } from '@/apis/records/programme'
import { describeCard } from '@/features/programme/home/describeCard'
import { describeMapRow } from '@/features/programme/home/describeMapRow'
import { createContent, createMeeting, NOON, toIsoTime, TOMORROW } from './contentFactory'

/**
 * The fixed time makes the results independent of when the tests run. `TOMORROW` and the meeting
 * times are relative to the same day.
 */
const context = { activityId: 7, studentId: 9, now: NOON }

interface MapRowOptions {
  isHomework?: boolean
  /** Whether the day has no subject, and therefore stands on the map by itself. */
  isOutsideSubject?: boolean
  /**
   * Left out for a day that isn't locked. A locked day overrides the state of its content.
   */
  dayStatus?: 'LOCKED'
}
/**
 * Wraps `describeMapRow`, so that a test only names what differs from an ordinary lesson on an
 * unlocked day with a subject.
 */
const describeOnMap = (
  content: ZarvicContent,
  { isHomework = false, isOutsideSubject = false, dayStatus }: MapRowOptions = {},
) => describeMapRow({ content, homework: isHomework }, context, { status: dayStatus }, isOutsideSubject)

interface ActionCase {
  description: string
  /**
   * Replaces fields of the default content. An explicit `undefined` removes a default value, as in
   * the case without a resource.
   */
  fields: Partial<ZarvicContent>
  isHomework?: boolean
  /** What the student can do next, or the status. The map has its own text for some of them. */
  cardAction: string
  /**
   * Differs from the card's text in several cases. A started lesson, for example, is 去学习 on the
   * card but 继续学习 on the map.
   */
  mapAction: string
  /**
   * One value for both places: the card and the map must agree on whether the item opens, even
   * where their texts differ.
   */
  canOpen: boolean
}

// The last case shows an order of precedence: a later opening time wins over the homework status,
// so even submitted homework can't be opened until then.
test.each<ActionCase>([
  { description: 'a new lesson', fields: {}, cardAction: '去学习', mapAction: '去学习', canOpen: true },
  {
    description: 'a lesson that the student has started',
    fields: { completionStatus: 'IN_PROGRESS' },
    cardAction: '去学习',
    mapAction: '继续学习',
    canOpen: true,
  },
  {
    description: 'a completed lesson',
    fields: { completionStatus: 'COMPLETED' },
    cardAction: '已完成',
    mapAction: '已完成',
    canOpen: true,
  },
  {
    description: 'a lesson that opens tomorrow',
    fields: { openAt: TOMORROW },
    cardAction: '待学习',
    mapAction: '待开放',
    canOpen: false,
  },
  {
    description: 'a lesson without a resource',
    fields: { resourceId: undefined },
    cardAction: '待配置',
    mapAction: '去学习', // The map doesn't say why the row can't be opened.
    canOpen: false,
  },
  {
    description: 'an exam',
    fields: { type: 'FINAL_EXAM', resourceType: 'EXAM' },
    cardAction: '进入考试',
    mapAction: '去学习',
    canOpen: true,
  },
  {
    description: 'homework with a draft',
    fields: { homeworkStatus: 'DRAFT' },
    isHomework: true,
    cardAction: '继续填写',
    mapAction: '继续填写',
    canOpen: true,
  },
  {
    description: 'homework that the coach has commented on',
    fields: { homeworkStatus: 'COMMENTED' },
    isHomework: true,
    cardAction: '已点评',
    mapAction: '已点评',
    canOpen: true,
  },
  {
    description: 'submitted homework whose lesson has been moved to tomorrow',
    fields: { homeworkStatus: 'SUBMITTED', openAt: TOMORROW },
    isHomework: true,
    cardAction: '尚未开放',
    mapAction: '待开放',
    canOpen: false,
  },
])(
  'the home page says what the student can do with $description',
  ({ fields, isHomework = false, cardAction, mapAction, canOpen }) => {
    // The fields of the case come last, so they can override `homeworkEnabled`. The same content
    // goes to both functions, which keeps the two results comparable.
    const content = createContent({ homeworkEnabled: true, ...fields })
    expect(describeCard({ content, homework: isHomework }, context)).toMatchObject({ action: cardAction, canOpen })
    expect(describeOnMap(content, { isHomework })).toMatchObject({ action: mapAction, canOpen })
  },
)

describe('the course map', () => {
  // Used by two tests below that differ only in whether the day has a subject. That alone decides
  // between the text for viewing the profile and the check mark with the type.
  const submittedProfile = createContent({
    type: 'INTAKE_QUESTIONNAIRE',
    resourceType: 'QUESTIONNAIRE',
    completionStatus: 'COMPLETED',
  })

  test.each([
    { startTime: '19:30', action: '今晚19:30' },
    { startTime: '14:00', action: '今天14:00' },
    { startTime: '11:00', action: '会议进行中' },
  ])('the map says "$action" at noon for a meeting at $startTime', ({ startTime, action }) => {
    // All meetings end at 21:00. At noon, the one from 11:00 is therefore under way, while those
    // at 14:00 and 19:30 are still to come, the latter announced as this evening.
    const meeting = createMeeting({ startsAt: toIsoTime(startTime), endsAt: toIsoTime('21:00') })
    expect(describeOnMap(meeting).action).toBe(action)
  })

  test('the map offers to view the submitted profile on a day without a subject', () => {
    expect(describeOnMap(submittedProfile, { isOutsideSubject: true })).toMatchObject({
      action: '查看档案',
      hasCheckMark: false,
      type: '',
    })
  })
  test('the map marks the submitted profile as completed on a day with a subject', () => {
    expect(describeOnMap(submittedProfile)).toMatchObject({
      action: '已完成',
      hasCheckMark: true,
      type: '学习信息问卷',
    })
  })
  test('an open lesson is locked on the map if its day is locked', () => {
    // The content itself could be opened, as the case of a new lesson above shows, so only the
    // status of the day can lock this row.
    const row = describeOnMap(createContent(), { isOutsideSubject: true, dayStatus: 'LOCKED' })
    expect(row).toMatchObject({ action: '未解锁', canOpen: false })
  })
  test('the map uses the type of an untitled reframe exercise as its title, and does not show the type a second time', () => {
    // The content gets no title here. With the type already used as the title, the `type` of the
    // row has to be empty.
    expect(describeOnMap(createContent({ type: 'REFRAME_TRAINING' }))).toMatchObject({ title: '转念训练', type: '' })
  })
})
