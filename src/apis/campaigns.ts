/**
 * Endpoints for campaigns, the review of a year, and the security codes of books. The names are the platform's: see
 * `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { AntiFakeResult } from './records/bookVerification'
import type { Quiz, AnswerTopic, DrawTicket, Lottery, DrawResult } from './records/campaigns'
import type { AccompanyPromotion, CampaignShare } from './records/promotions'
import type { ActivityCommentPage, Contest } from './records/storytellingContest'
import type { YearReport } from './records/yearReport'

// The contest of storytellers

/** The contest, with its storytellers and their points. */
export const getActivityLecturerList = endpoint<Contest>('/vlmr/web/study/v1.0/getActivityLecturerList')
export const getActivityCommentList = endpoint<ActivityCommentPage>('/vlmr/web/study/v1.0/getActivityCommentList')
export const submitActivityComment = endpoint('/vlmr/web/study/v1.0/submitActivityComment')

// A storyteller gets points for each listener.
/** The listener has started the story. */
export const addClickScore = endpoint('/vlmr/web/study/v1.0/addClickScore')
/** The listener has heard a minute of it. */
export const addPlayScore = endpoint('/vlmr/web/study/v1.0/addPlayScore')
/** The listener has heard it to the end. */
export const addPlayAllScore = endpoint('/vlmr/web/study/v1.0/addPlayAllScore')

// Prize draws, in which the user earns a ticket every day

export const getLotteryActivityDetail = endpoint<Lottery>('/vlmr/web/study/getLotteryActivityDetail')
export const getLotteryTicket = endpoint<DrawTicket>('/vlmr/web/study/getLotteryTicket')
/** The winners. */
export const getLotteryResultList = endpoint<DrawResult>('/vlmr/web/study/getLotteryResultList')

// Quizzes. A prize draw follows for those who know all answers.

export const getAnswerActivityDetail = endpoint<Quiz>('/vlmr/web/study/getAnswerActivityDetail')
/** The questions. */
export const getAnswerTopicList = endpoint<{ topicPojoList?: AnswerTopic[] }>('/vlmr/web/study/getAnswerTopicList')
/** Reports whether the user's answers were right. The app checks them itself. */
export const saveTopicStatus = endpoint('/vlmr/web/study/saveTopicStatus')
export const getAnswerTicket = endpoint<DrawTicket>('/vlmr/web/study/getAnswerTicket')
/** The winners. */
export const getAnswerResultList = endpoint<DrawResult>('/vlmr/web/study/getAnswerResultList')

// Promotions

/** How a campaign is shared, and what the page behind the shared link shows. */
export const getSelectionActivityShare = endpoint<CampaignShare>('/vlmr/web/activity/v3.7/getSelectionActivityShare')
/** A promotion, which consists of one long picture. */
export const getAccompanyPromotionDetail = endpoint<AccompanyPromotion | null>(
  '/vlmr/accompany/4.4.407/promotion/detail',
  { ignoreToast: true },
)

// The review of a year

/** What the user has studied in a year. */
export const getYearReport = endpoint<YearReport>('/vlmr/web/study/getYearReport')

// Books, whose security codes prove that they are genuine

/** Finds a book by its code. With a `bookId`, this confirms that the book is genuine, which uses up the code. */
export const shopAntiFake = endpoint<AntiFakeResult>('/vlmr/base/shopAntiFake')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  addClickScore as reportStart,
  addPlayAllScore as reportEnd,
  addPlayScore as reportListeningTime,
  saveTopicStatus as reportQuizResult,
}
