/** What parents learn in the class programme. All periods have the same syllabus. */

import type { ZarvicContentType, ZarvicResourceType } from '@/apis/records/programme'
import type { LessonKind } from '../lessons/lesson'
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
 * Whether the item is the older reframe form, in which students write about a situation of their own. They submit the
 * form as homework, although `hasHomework` is false.
 */
export const isReframeForm = ({ resourceType }: SyllabusItem) => resourceType === 'REFRAME_TRAINING'

/** The programme has no lectures. */
const LESSON_RESOURCE_TYPES: Record<Exclude<LessonKind, 'publicLecture'>, ZarvicResourceType> = {
  course: 'COURSE',
  article: 'IMG_TEXT',
  audio: 'AUDIO',
  video: 'VIDEO',
}

function createLesson(resourceId: number): SyllabusItem {
  const lesson = findLessonById(resourceId)
  if (!lesson || lesson.kind === 'publicLecture') throw new Error(`The syllabus can't contain lesson ${resourceId}.`)
  const resourceType = LESSON_RESOURCE_TYPES[lesson.kind]
  return { type: 'COURSE', resourceType, resourceId, title: lesson.title, hasHomework: false }
}

/**
 * Creates an article from a course. The app can play the recording of an article, but no article in the seed data has
 * one.
 */
const createArticleWithRecording = (courseId: number): SyllabusItem => ({
  ...createLesson(courseId),
  resourceType: 'IMG_TEXT',
})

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

export interface Subject {
  id: number
  name: string
  growthDescription: string
}
export const SUBJECTS: Subject[] = [
  { id: 1, name: '科目一', growthDescription: '看见情绪' },
  { id: 2, name: '科目二', growthDescription: '好好说话' },
  { id: 3, name: '科目三', growthDescription: '把方法带回真实的家庭生活' },
]

/** The first digit of a lesson's id tells its kind: 2 for courses, 3 for recordings, 4 for articles, 6 for videos. */
export const SYLLABUS: SyllabusDay[] = [
  { subjectId: null, items: [PROFILE_ITEM, withHomework(createMeeting(9101))] },
  { subjectId: 1, items: [withHomework(createLesson(2021)), createReframeScene(9201)] },
  { subjectId: 1, items: [createLesson(3003), createLesson(4002)] },
  { subjectId: 1, items: [withHomework(createLesson(2025))] },
  { subjectId: 1, items: [createLesson(3024), createReframeForm(9251, '写一次自己的转念')] },
  { subjectId: 2, items: [withHomework(createLesson(2022))] },
  {
    subjectId: 2,
    items: [
      withHomework(createArticleWithRecording(2064)),
      createLesson(3013),
      createReframeForm(9252, '七步转念练习'),
    ],
  },
  {
    subjectId: 2,
    items: [
      withHomework(createLesson(4010)),
      createLesson(2023),
      createLesson(6006),
      withHomework(createMeeting(9102)),
      createReframeScene(9202),
      QUESTIONNAIRE_ITEM,
    ],
  },
  { subjectId: 2, items: [withHomework(createLesson(2024))] },
  { subjectId: 2, items: [createLesson(3019)] },
  { subjectId: 3, items: [withHomework(createLesson(4007)), createReframeScene(9203)] },
  { subjectId: 3, items: [withHomework(createLesson(6005))] },
  { subjectId: 3, items: [withHomework(createLesson(2065))] },
  { subjectId: 3, items: [createLesson(3007)] },
  { subjectId: null, items: [createMeeting(9103), EXAM_ITEM, QUESTIONNAIRE_ITEM] },
]
