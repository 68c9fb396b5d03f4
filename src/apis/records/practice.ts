export interface ClassRole {
  id: number
  name: string
  description?: string
}

export interface PracticeLesson {
  title?: string
  /** HTML. */
  content?: string
  detailImgUrl?: string
  detailImg?: string
  publisherName?: string
  teacherName?: string
  publisherLogo?: string
  teacherAvatar?: string
  audioUrl?: string
  audioDuration?: number
}

/** A video or an illustrated text of a class. */
export interface Topic extends PracticeLesson {
  createTime?: number | string
  origUrl?: string
  imgPath?: string
  /** The length of the video in seconds. */
  duration?: number
  videoIntroduction?: string
}

/** One of the times at which a class takes place. */
export interface ActivityRow {
  activityId: number
  name?: string
  picture?: string
  /** The first and the last day, in ms. */
  startTime?: number
  endTime?: number
  /** The user takes part in it. */
  isStudent?: boolean
}
export interface StrategyActivities {
  strategyName?: string
  /** Those that haven't ended yet. */
  currentList?: ActivityRow[]
  pastList?: ActivityRow[]
}

interface StudentInfo {
  activiteId?: number
  studentId?: number
  classId?: number
  name?: string
  userImg?: string
  /** The number or the name of the student's group. */
  team?: number | string
  integral?: number | string
  roleName?: string
}
export interface LiveRecording {
  recordFileId: number | string
  subject?: string
  /** In seconds. */
  startTime?: number
  replayTime?: string
}
/** An audio course, or a live meeting with its link and its recordings. */
export interface LearningItem {
  title?: string
  picture?: string
  courseId?: number
  /** Missing for an elective course. */
  scheduleId?: number
  /** In seconds. */
  duration?: number
  liveLink?: string
  recordingCompletedList?: LiveRecording[]
}
export interface PracticeHome {
  activityName?: string
  strategyId?: number
  /** Counts from 1. Missing before the first day and after the last. */
  day?: number
  totalDays?: number
  studentInfo?: StudentInfo
  todayList?: LearningItem[]
}

export interface Diploma {
  title?: string
  activiteName?: string
  diplomaImage?: string
  /** Only in the certificate of an exam. */
  blessing?: string
}

export interface ShareDetail {
  shareTitle?: string
  shareContent?: string
  studentName?: string
  studentImg?: string
  createTime?: number
  /** The questions that the student answered before writing. */
  topicList?: Array<{ question?: string; answer?: string }>
  commentList?: Array<{ teacherName?: string; teacherImg?: string; content?: string; createTime?: number }>
}

export interface HomeworkRow {
  homeworkId?: number
  id?: number
  studentId?: number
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
  recommend?: number | string | null
  recommended?: number | string
  fishCount?: number
  replyCount?: number
}
export interface HomeworkPage {
  homeworkDetailList?: HomeworkRow[]
  total?: number
  totalCount?: number
  homeworkTotal?: number
  featuredTotal?: number
  allTotal?: number
}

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

export interface QuestionnaireTopic {
  id?: number
  title?: string
  /** Questions of any other type are answered with a text. */
  type?: 'radio' | 'checkbox' | 'score' | 'text'
  required?: number | string
  value?: Array<string | { title?: string; label?: string; value?: string } | null>
}
export interface PracticeQuestionnaire {
  title?: string
  description?: string
  questionnaireTopicPojoList?: QuestionnaireTopic[]
}
