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
