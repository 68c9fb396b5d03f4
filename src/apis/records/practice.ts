/**
 * Practical classes (实战班), which parents buy and in which they learn together. The server's words for them:
 *
 * - strategy: a practical class that parents can buy. It takes place several times.
 * - activity: one run of it, with its own dates and students. Some endpoints misspell `activityId` as `activiteId`.
 * - class (班级, `classId`): some of the students of an activity, who learn together.
 *
 * The server may omit every field that is marked as optional.
 */

import type { ServerTime } from './common'

/** All runs of a practical class. */
export interface StrategyActivities {
  strategyName?: string
  /** The activities that haven't ended yet. */
  currentList?: ActivityRow[]
  pastList?: ActivityRow[]
}

export interface ActivityRow {
  activityId: number
  name?: string
  picture?: string
  /** The first day, in ms. */
  startTime?: number
  /** The last day, in ms. */
  endTime?: number
  /** Whether the user takes part in the activity. */
  isStudent?: boolean
}

// The home page of an activity, for its students

export interface PracticeHome {
  activityName?: string
  strategyId?: number
  /** The number of the current day, from 1. Missing before the first day and after the last. */
  day?: number
  totalDays?: number
  studentInfo?: StudentInfo
  todayList?: LearningItem[]
}

interface StudentInfo {
  activiteId?: number
  studentId?: number
  classId?: number
  name?: string
  userImg?: string
  /** The number or the name of the student's group. */
  team?: number | string
  /** Study points. */
  integral?: number | string
  roleName?: string
}

/** What students learn on a day: an audio course, or a live meeting. */
export interface LearningItem {
  title?: string
  picture?: string

  // Only for an audio course

  courseId?: number
  /** The id of the learning day. Missing for an elective course. */
  scheduleId?: number
  /** In seconds. */
  duration?: number

  // Only for a live meeting

  /** The link with which students join. */
  liveLink?: string
  recordingCompletedList?: LiveRecording[]
}

export interface LiveRecording {
  recordFileId: number | string
  subject?: string
  /** In seconds since 1970. */
  startTime?: number
  /** `startTime`, formatted by the server. */
  replayTime?: string
}

// Lessons

export interface PracticeLesson {
  title?: string
  /** HTML. */
  content?: string
  detailImgUrl?: string
  /** The cover if `detailImgUrl` is missing. */
  detailImg?: string
  publisherName?: string
  publisherLogo?: string
  /** The author if there is no publisher. */
  teacherName?: string
  teacherAvatar?: string
  audioUrl?: string
  /** In seconds. */
  audioDuration?: number
}

/** A video, or an illustrated text if `origUrl` is missing. Neither has the audio fields. */
export interface VideoOrArticle extends PracticeLesson {
  /** When the lesson was published. */
  createTime?: ServerTime
  /** The URL of the video. */
  origUrl?: string
  /** The cover of the video. */
  imgPath?: string
  /** The length of the video, in seconds. */
  duration?: number
  /** HTML. */
  videoIntroduction?: string
}

// Questionnaires

export interface PracticeQuestionnaire {
  title?: string
  description?: string
  questionnaireTopicPojoList?: QuestionnaireQuestion[]
}

export interface QuestionnaireQuestion {
  id?: number
  title?: string
  /** `radio`, `checkbox` or `score`. With any other value, the answer is a text. */
  type?: string
  /** 1 if the question has to be answered. */
  required?: number | string
  /** The options: texts, or objects that have the text in one of three fields. */
  value?: Array<string | { title?: string; label?: string; value?: string } | null>
}

// Diplomas, stories and roles

export interface Diploma {
  title?: string
  /** The name of the activity. */
  activiteName?: string
  diplomaImage?: string
  /** Congratulates the student. Only the certificate of an exam contains this text. */
  blessing?: string
}

/** What a student has written about the class. */
export interface StudentStory {
  shareTitle?: string
  shareContent?: string
  studentName?: string
  studentImg?: string
  /** In ms since 1970, also for the comments. */
  createTime?: number
  /** The questions that the student answered before writing. */
  topicList?: Array<{ question?: string; answer?: string }>
  commentList?: Array<{ teacherName?: string; teacherImg?: string; content?: string; createTime?: number }>
}

/** One of the user's own stories in a list. See `StudentStory`. */
export interface PracticeShareItem {
  shareTitle?: string
  /** The name of the activity that the story is about. */
  practiceStage?: string
  /** When the user wrote the story, in ms. */
  transactionTime?: number
  studentId?: number
  /** The id of the activity. */
  activiteId?: number
}

/** A role for which users can apply after they have paid for a class. */
export interface ClassRole {
  id: number
  name: string
  description?: string
}
