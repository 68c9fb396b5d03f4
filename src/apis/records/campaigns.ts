/** Lotteries, quizzes, contests, the yearly report, the verification of books, and the entry ticket for an event. */

export interface CampaignTask {
  taskType: number
  taskName?: string
  taskExplain?: string
  completionStatus?: boolean
  /** The route of the page on which the task is done. */
  jumpUrl?: string
}

export interface Prize {
  /** Such as "一等奖". */
  lotteryName?: string
  count?: number | string
  prize?: string
}

export interface DrawTicket {
  /** In seconds or milliseconds. */
  createTime?: number
  code?: string
}

export interface TicketOutcome {
  winner?: boolean
  /** The prize that the user has won, or a message if they have no ticket. */
  prizeName?: string
}

/** What the two campaigns with a draw have in common. */
export interface DrawCampaign {
  title?: string
  imgUrl?: string
  content?: string
  /** The number of milliseconds until the draw. */
  lotteryTime?: number
  /** The user's level allows them to take part. */
  levelStatus?: boolean
}

export interface LotteryActivityDetail extends DrawCampaign {
  /** The time for tasks is over. */
  taskEndStatus?: boolean
  /** The user has done enough tasks for today's ticket. */
  taskStatus?: boolean
  /** The user has claimed today's ticket. */
  getTicket?: boolean
  lotteryTicket?: TicketOutcome & { lotteryTicketList?: DrawTicket[] }
  lotteryPrizeList?: Prize[]
  lotteryTaskList?: CampaignTask[]
}

export const TOPIC_STATUS = { UNTRIED: 1, WRONG: 2, ALL_RIGHT: 3 } as const

export interface AnswerActivityDetail extends DrawCampaign {
  /** The number of milliseconds until the quiz opens. */
  startTime?: number
  /** The timestamp at which the quiz closes. */
  endTime?: number
  topicStatus?: number
  answerTicket?: TicketOutcome & { answerTicketList?: DrawTicket[] }
  answerPrizeList?: Prize[]
}

export interface AnswerTopic {
  name?: string
  /** The letter of the right option. */
  rightAnswers?: string
  answerTopicAnswerPojoList?: Array<{ itemType?: string; answerName?: string }>
}

interface Winner {
  headUrl?: string
  userName?: string
}

export interface LotteryResult {
  winList?: Array<{ prizeId: number; prizeName?: string; memberList?: Winner[] }>
}

export interface LecturerItem {
  id: number
  activityId: number
  headImg?: string
  userNumber?: string
  lecturerName?: string
  totalScore?: number
  /** The number of comments. */
  homeworkCount?: number
  playAddr?: string
  duration?: string
}

export interface Contest {
  activityImg?: string
  /** 0 until the contest starts. */
  activityStatus?: number
  total?: number
  lecturerList?: LecturerItem[]
}

export interface ActivityComment {
  headImgUrl?: string
  nickName?: string
  writeTime?: number
  commentContent?: string
}

export interface ActivityComments {
  total?: number
  activityCommentPojoList?: ActivityComment[]
}

export interface AccompanyPromotion {
  /** Missing if the promotion was withdrawn. */
  longImageUrl?: string
  promotionName?: string
  shareEnabled?: number | string
  shareTitle?: string
  shareContent?: string
  shareImageUrl?: string
}

export interface YearReport {
  haveReport?: boolean
  nickName?: string
  registerTime?: number
  peerDay?: number
  /** The study time in minutes. */
  learnTime?: number
  integral?: number
  surpass?: number
  /** The path of the picture for the third slide. */
  pageNum?: string
  courseNumber?: number
  audioNumber?: number
  videoNumber?: number
  publicNumber?: number
  repeatedCourseTitle?: string
  registrantsNumber?: number
  medalCount?: number
  medalList?: string[]
  /** For the last slide: the id of an audio lesson, and a picture. `title` is the path of the picture for sharing. */
  witticism?: { id?: number; imgUrl?: string; title?: string }
}

export interface AntiFakeResult {
  bookId?: number
  /** Not 0 if the book was already verified with this code. */
  verification?: number
  bookName?: string
  teacherName?: string
  imgUrl?: string
  authenticWelfare?: string
  certificateTime?: number
  verifyTime?: number
  qrCodeUrl?: string
  pressName?: string
  edition?: string
  impression?: string
  price?: number | string
}

export type OptionId = number | string

export interface EventQuestion {
  id: number | string
  /** `multiple` allows several answers. */
  type?: string
  title?: string
  required?: boolean
  options?: Array<{ id: OptionId; label: string }>
}

export interface EventAnswer {
  questionId: EventQuestion['id']
  optionIds?: OptionId[]
}

export interface ReleaseEventEntry {
  questions?: EventQuestion[]
  answers?: EventAnswer[]
  displayName?: string
  avatarUrl?: string
  ticketNo?: number | string
  ticketNoText?: string
  editionText?: string
  ticketTemplateUrl?: string
  ticketSampleUrl?: string
  assistantQrCodeUrl?: string
}
