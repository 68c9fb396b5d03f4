/** What parents learn in the class programme. All periods have the same syllabus. */

import type { ZarvicContentType, ZarvicResourceType } from '@/apis/records/programme'
import { findLessonById } from '../lessons/lessons'
import { MEETINGS, QUESTIONNAIRE, REFRAME_SCENES } from './resources'

export interface SyllabusItem {
  /** What students do, such as studying a lesson (`COURSE`) or attending a meeting (`LIVE_REMINDER`). */
  type: ZarvicContentType
  /** What they open for it. For example, the lesson can be a video (`VIDEO`) or an article (`IMG_TEXT`). */
  resourceType: ZarvicResourceType
  /** The id of the lesson, meeting, reframe scene or form that students open. */
  resourceId: number
  title: string
  hasHomework: boolean
}

interface SyllabusDay {
  /** `null` for the first and the last day, which belong to no subject. */
  subjectId: number | null
  items: SyllabusItem[]
}

export const isMeeting = ({ type }: Pick<SyllabusItem, 'type'>) => type === 'LIVE_REMINDER'

/**
 * In the older reframe form, students write about a situation of their own. They submit the form as homework, although
 * `hasHomework` is false.
 */
export const isReframeForm = ({ resourceType }: SyllabusItem) => resourceType === 'REFRAME_TRAINING'

export const SUBJECTS = [
  { id: 1, name: '科目一', growthDescription: '看见情绪' },
  { id: 2, name: '科目二', growthDescription: '好好说话' },
  { id: 3, name: '科目三', growthDescription: '把方法带回真实的家庭生活' },
]

function createLesson(resourceType: ZarvicResourceType, resourceId: number): SyllabusItem {
  const lesson = findLessonById(resourceId)
  if (!lesson) throw new Error(`The syllabus contains lesson ${resourceId}, which doesn't exist.`)
  return { type: 'COURSE', resourceType, resourceId, title: lesson.title, hasHomework: false }
}

const createMeeting = (resourceId: number): SyllabusItem => ({
  type: 'LIVE_REMINDER',
  resourceType: 'MEETING',
  resourceId,
  title: MEETINGS[resourceId].title,
  hasHomework: false,
})

const createReframeScene = (resourceId: number): SyllabusItem => ({
  type: 'REFRAME_TRAINING',
  resourceType: 'REFRAME_SCENE',
  resourceId,
  title: REFRAME_SCENES[resourceId].title,
  hasHomework: false,
})

const createReframeForm = (resourceId: number, title: string): SyllabusItem => ({
  type: 'REFRAME_TRAINING',
  resourceType: 'REFRAME_TRAINING',
  resourceId,
  title,
  hasHomework: false,
})

const withHomework = (item: SyllabusItem): SyllabusItem => ({ ...item, hasHomework: true })

const PROFILE_ITEM: SyllabusItem = {
  type: 'INTAKE_QUESTIONNAIRE',
  resourceType: 'QUESTIONNAIRE',
  resourceId: 9301,
  title: '入学信息卡',
  hasHomework: false,
}
const QUESTIONNAIRE_ITEM: SyllabusItem = {
  type: 'SURVEY',
  resourceType: 'QUESTIONNAIRE',
  resourceId: 9302,
  title: QUESTIONNAIRE.title,
  hasHomework: false,
}
const EXAM_ITEM: SyllabusItem = {
  type: 'FINAL_EXAM',
  resourceType: 'ZARVIC_EXAM',
  resourceId: 9401,
  title: '结业考试',
  hasHomework: false,
}

export const SYLLABUS: SyllabusDay[] = [
  { subjectId: null, items: [PROFILE_ITEM, withHomework(createMeeting(9101))] },
  { subjectId: 1, items: [withHomework(createLesson('COURSE', 2021)), createReframeScene(9201)] },
  { subjectId: 1, items: [createLesson('AUDIO', 3003), createLesson('IMG_TEXT', 4002)] },
  { subjectId: 1, items: [withHomework(createLesson('COURSE', 2025))] },
  { subjectId: 1, items: [createLesson('AUDIO', 3024), createReframeForm(9251, '写一次自己的转念')] },
  { subjectId: 2, items: [withHomework(createLesson('COURSE', 2022))] },
  {
    subjectId: 2,
    items: [
      withHomework(createLesson('IMG_TEXT', 2064)),
      createLesson('AUDIO', 3013),
      createReframeForm(9252, '七步转念练习'),
    ],
  },
  {
    subjectId: 2,
    items: [
      withHomework(createLesson('IMG_TEXT', 4010)),
      createLesson('COURSE', 2023),
      createLesson('VIDEO', 6006),
      withHomework(createMeeting(9102)),
      createReframeScene(9202),
      QUESTIONNAIRE_ITEM,
    ],
  },
  { subjectId: 2, items: [withHomework(createLesson('COURSE', 2024))] },
  { subjectId: 2, items: [createLesson('AUDIO', 3019)] },
  { subjectId: 3, items: [withHomework(createLesson('IMG_TEXT', 4007)), createReframeScene(9203)] },
  { subjectId: 3, items: [withHomework(createLesson('VIDEO', 6005))] },
  { subjectId: 3, items: [withHomework(createLesson('COURSE', 2065))] },
  { subjectId: 3, items: [createLesson('AUDIO', 3007)] },
  { subjectId: null, items: [createMeeting(9103), EXAM_ITEM, QUESTIONNAIRE_ITEM] },
]
