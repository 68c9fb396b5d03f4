/**
 * Practical classes (实战班), which parents buy and in which they learn together. What a class teaches is called a
 * strategy, and each time it is taught is an activity. Field names are the server's. Some endpoints misspell
 * `activityId` as `activiteId`.
 */

/** The activities of a strategy. */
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

/** An audio course, or a live meeting with its link and its recordings. */
export interface LearningItem {
  title?: string
  picture?: string
  /** Missing for a live meeting. */
  courseId?: number
  /** Missing for an elective course. */
  scheduleId?: number
  /** In seconds. */
  duration?: number
  liveLink?: string
  recordingCompletedList?: LiveRecording[]
}

export interface LiveRecording {
  recordFileId: number | string
  subject?: string
  /** In seconds since 1970. */
  startTime?: number
  /** `startTime` as the app shows it. */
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

/** A video or an illustrated text. */
export interface VideoOrArticle extends PracticeLesson {
  createTime?: number | string
  /** The URL of the video. */
  origUrl?: string
  /** The cover of the video. */
  imgPath?: string
  /** The length of the video, in seconds. */
  duration?: number
  /** HTML. */
  videoIntroduction?: string
}

// Homework

/**
 * The homework of a student in the list of the class. Versions of the server use different names for most fields:
 * `normalizeHomeworkItem` reads them all.
 */
export interface HomeworkRow {
  homeworkId?: number
  id?: number
  studentId?: number
  /** The post of the learning circle that contains the homework. */
  circlePostId?: number
  studentName?: string
  nickName?: string
  studentImg?: string
  avatarUrl?: string
  headImg?: string
  content?: string
  homeworkContent?: string
  createTime?: number | string
  submittedAt?: number | string
  createDate?: number | string
  /** 1 if the homework is featured. */
  recommend?: number | string | null
  recommended?: number | string
  /** How many "fish" the homework has received. Students give them to each other for good homework. */
  fishCount?: number
  replyCount?: number
}

export interface HomeworkPage {
  homeworkDetailList?: HomeworkRow[]
  /** The length of the requested list. Some versions of the server use one of the next two names. */
  total?: number
  totalCount?: number
  homeworkTotal?: number
  /** The length of the list of featured homework. */
  featuredTotal?: number
  /** The length of the list of all homework. */
  allTotal?: number
}

/** Homework that the user has submitted. */
export interface OwnHomework {
  homeworkId?: number
  courseId?: number
  scheduleId?: number
  resourceType?: number | null
}

export interface HomeworkDraft {
  homeworkDraft?: string
  /** The words for which the server has rejected the last submission. */
  sensitiveWord?: string[]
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
  /** Topics of any other type are answered with a text. */
  type?: 'radio' | 'checkbox' | 'score' | 'text'
  /** 1 if the topic has to be answered. */
  required?: number | string
  /** The options. */
  value?: Array<string | { title?: string; label?: string; value?: string } | null>
}

// After the class

export interface Diploma {
  title?: string
  /** The name of the activity. */
  activiteName?: string
  diplomaImage?: string
  /** Only in the certificate of an exam. */
  blessing?: string
}

/** What a student has written about the class. */
export interface StudentStory {
  shareTitle?: string
  shareContent?: string
  studentName?: string
  studentImg?: string
  createTime?: number
  /** The questions that the student answered before writing. */
  topicList?: Array<{ question?: string; answer?: string }>
  commentList?: Array<{ teacherName?: string; teacherImg?: string; content?: string; createTime?: number }>
}

/** A role for which users can apply after they have paid for a class. */
export interface ClassRole {
  id: number
  name: string
  description?: string
}
