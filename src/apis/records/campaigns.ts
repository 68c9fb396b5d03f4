/** Lotteries, quizzes, contests, the yearly report, book codes and the entry ticket. */

export interface CampaignTask {
  taskType: number
  taskName?: string
  taskExplain?: string
  completionStatus?: boolean
  /** A page of the app with its query. */
  jumpUrl?: string
}

export interface Prize {
  /** Its grade, such as "一等奖". */
  lotteryName?: string
  count?: number | string
  prize?: string
}

export interface DrawTicket {
  /** Seconds or milliseconds. */
  createTime?: number
  code?: string
}

export interface TicketOutcome {
  winner?: boolean
  /** The prize that was won, or the server's words for having no ticket. */
  prizeName?: string
}

/** What both campaigns with a draw have. */
export interface DrawCampaign {
  title?: string
  imgUrl?: string
  content?: string
  /** Milliseconds left until the draw. */
  lotteryTime?: number
  /** The member's identity may take part. */
  levelStatus?: boolean
}

export interface LotteryActivityDetail extends DrawCampaign {
  taskEndStatus?: boolean
  /** Enough is done for today's ticket. */
  taskStatus?: boolean
  /** Today's ticket has been claimed. */
  getTicket?: boolean
  lotteryTicket?: TicketOutcome & { lotteryTicketList?: DrawTicket[] }
  lotteryPrizeList?: Prize[]
  lotteryTaskList?: CampaignTask[]
}

export const TOPIC_STATUS = { UNTRIED: 1, WRONG: 2, ALL_RIGHT: 3 } as const

export interface AnswerActivityDetail extends DrawCampaign {
  /** Milliseconds left until the quiz opens. */
  startTime?: number
  /** The instant at which it closes. */
  endTime?: number
  topicStatus?: number
  answerTicket?: TicketOutcome & { answerTicketList?: DrawTicket[] }
  answerPrizeList?: Prize[]
}

export interface AnswerTopic {
  name?: string
  /** The right option's letter. */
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
  /** 0 until it starts; comments are written above 0. */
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
  /** A promotion without it is withdrawn. */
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
  /** Minutes. */
  learnTime?: number
  integral?: number
  surpass?: number
  /** The path of the third slide's picture. */
  pageNum?: string
  courseNumber?: number
  audioNumber?: number
  videoNumber?: number
  publicNumber?: number
  repeatedCourseTitle?: string
  registrantsNumber?: number
  medalCount?: number
  medalList?: string[]
  /** The closing message: its audio lesson, its slide's picture, and in `title` the address of the share picture. */
  witticism?: { id?: number; imgUrl?: string; title?: string }
}

export interface AntiFakeResult {
  bookId?: number
  /** Anything but 0: the code was checked before. */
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
  /** "multiple", or anything else for one answer. */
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
