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

/** A film or an illustrated text of a class. */
export interface Topic extends PracticeLesson {
  createTime?: number | string
  origUrl?: string
  imgPath?: string
  /** The film's length in seconds. */
  duration?: number
  videoIntroduction?: string
}

export interface RunRow {
  activityId: number
  name?: string
  picture?: string
  /** Its first and its last day, in milliseconds. */
  startTime?: number
  endTime?: number
  isStudent?: boolean
}
export interface StrategyRuns {
  strategyName?: string
  /** Running, or still to come. */
  currentList?: RunRow[]
  pastList?: RunRow[]
}

interface StudentInfo {
  activiteId?: number
  studentId?: number
  classId?: number
  name?: string
  userImg?: string
  /** The group's number or name. */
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
/** A course to hear, or a live meeting with its link and what was recorded of it. */
export interface LearningItem {
  title?: string
  picture?: string
  courseId?: number
  /** Missing on a course that may be left out. */
  scheduleId?: number
  /** In seconds. */
  duration?: number
  liveLink?: string
  recordingCompletedList?: LiveRecording[]
}
export interface PracticeHome {
  activityName?: string
  strategyId?: number
  /** Counts from 1; missing before the first day and after the last. */
  day?: number
  totalDays?: number
  studentInfo?: StudentInfo
  todayList?: LearningItem[]
}

export interface Diploma {
  title?: string
  activiteName?: string
  diplomaImage?: string
  /** Only the exam's certificate has one. */
  blessing?: string
}

export interface ShareDetail {
  shareTitle?: string
  shareContent?: string
  studentName?: string
  studentImg?: string
  createTime?: number
  /** What the student handed in before writing. */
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
  /** What the last refused submission was refused for. */
  sensitiveWord?: string[]
}

export interface QuestionnaireTopic {
  id?: number
  title?: string
  /** Whatever else it says is answered with a text. */
  type?: 'radio' | 'checkbox' | 'score' | 'text'
  required?: number | string
  value?: Array<string | { title?: string; label?: string; value?: string } | null>
}
export interface PracticeQuestionnaire {
  title?: string
  description?: string
  questionnaireTopicPojoList?: QuestionnaireTopic[]
}
