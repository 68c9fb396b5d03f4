/**
 * Campaigns with a draw, a storytelling contest, the yearly report, the verification of books, and the entry ticket for
 * an event. Field names are the server's. It calls a campaign an "activity".
 */

// Campaigns with a draw. In a lottery, users get tickets for daily tasks. In a quiz, they get one for answering
// everything correctly.

export interface CampaignTask {
  /** One of `NewDaysTaskType`. */
  taskType: number
  taskName?: string
  taskExplain?: string
  /** The user has finished the task today. */
  completionStatus?: boolean
  /** The route of the page on which the task is done. */
  jumpUrl?: string
}

export interface Prize {
  /** Such as "一等奖". */
  lotteryName?: string
  /** How many users can win the prize. */
  count?: number | string
  prize?: string
}

export interface DrawTicket {
  /** In seconds or milliseconds. */
  createTime?: number
  code?: string
}

export interface TicketOutcome {
  /** The user has won a prize. */
  winner?: boolean
  /** The prize that the user has won, or a message if they have no ticket. */
  prizeName?: string
}

/** What lotteries and quizzes have in common. */
export interface DrawCampaign {
  title?: string
  imgUrl?: string
  /** HTML. */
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

/** How far the user has come with a quiz. */
export const QUIZ_STATUS = { NOT_ANSWERED: 1, WRONG_ANSWER: 2, ALL_CORRECT: 3 } as const

export interface AnswerActivityDetail extends DrawCampaign {
  /** The number of milliseconds until the quiz opens. */
  startTime?: number
  /** The timestamp at which the quiz closes. */
  endTime?: number
  /** One of `QUIZ_STATUS`. */
  topicStatus?: number
  answerTicket?: TicketOutcome & { answerTicketList?: DrawTicket[] }
  answerPrizeList?: Prize[]
}

/** A question of a quiz. */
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

/** The prizes of a draw with their winners, the highest prize first. */
export interface LotteryResult {
  winList?: Array<{ prizeId: number; prizeName?: string; memberList?: Winner[] }>
}

// The storytelling contest. The server calls a contestant a "lecturer".

export interface LecturerItem {
  id: number
  /** The id of the contest. */
  activityId: number
  headImg?: string
  /** Such as "01号". */
  userNumber?: string
  lecturerName?: string
  totalScore?: number
  /** The number of comments. */
  homeworkCount?: number
  /** The recording of the contestant's story. */
  playAddr?: string
  /** Such as "04:10". */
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

// Promotions

export interface AccompanyPromotion {
  /** Missing if the promotion was withdrawn. */
  longImageUrl?: string
  promotionName?: string
  shareEnabled?: number | string
  shareTitle?: string
  shareContent?: string
  shareImageUrl?: string
}

// The yearly report

export interface YearReport {
  /** The user has studied in that year. All other fields may be missing if not. */
  haveReport?: boolean
  nickName?: string
  registerTime?: number
  /** The number of days since the user has registered. */
  peerDay?: number
  /** The study time in minutes. */
  learnTime?: number
  /** The credits that the user has earned. */
  integral?: number
  /** How many users have studied less. */
  surpass?: number
  /** The path of the picture for the third slide. */
  pageNum?: string
  courseNumber?: number
  audioNumber?: number
  videoNumber?: number
  /** The number of articles. */
  publicNumber?: number
  /** The course that the user has studied most often. */
  repeatedCourseTitle?: string
  /** The number of all users of the app. */
  registrantsNumber?: number
  medalCount?: number
  medalList?: string[]
  /** For the last slide: the id of an audio lesson, and a picture. `title` is the path of the picture for sharing. */
  witticism?: { id?: number; imgUrl?: string; title?: string }
}

// The verification of books

export interface AntiFakeResult {
  bookId?: number
  /** Not 0 if the book was already verified with this code. */
  verification?: number
  bookName?: string
  teacherName?: string
  imgUrl?: string
  /** A gift for buyers of a genuine book. */
  authenticWelfare?: string
  certificateTime?: number
  verifyTime?: number
  /** The QR code of the customer service. */
  qrCodeUrl?: string
  pressName?: string
  edition?: string
  impression?: string
  price?: number | string
}

// The entry ticket for a release event. Users answer a questionnaire before they get one.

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
  /** Missing until the user has answered the questionnaire. */
  answers?: EventAnswer[]
  /** The name and the picture that the ticket shows. */
  displayName?: string
  avatarUrl?: string
  /** Missing until the user has a ticket. */
  ticketNo?: number | string
  ticketNoText?: string
  editionText?: string
  /** The background of the ticket, if the organizers have designed one. */
  ticketTemplateUrl?: string
  ticketSampleUrl?: string
  assistantQrCodeUrl?: string
}
