/** Endpoints for campaigns: contests, prize draws, quizzes and web pages. */

import { endpoint } from './endpoint'
import type {
  AccompanyPromotion,
  ActivityComments,
  AnswerActivityDetail,
  AnswerTopic,
  AntiFakeResult,
  Contest,
  DrawTicket,
  LotteryActivityDetail,
  LotteryResult,
  YearReport,
} from './records/campaigns'

export const shopAntiFake = endpoint<AntiFakeResult>('/vlmr/base/shopAntiFake')

export const getActivityLecturerList = endpoint<Contest>('/vlmr/web/study/v1.0/getActivityLecturerList')
export const getActivityCommentList = endpoint<ActivityComments>('/vlmr/web/study/v1.0/getActivityCommentList')
export const addClickScore = endpoint('/vlmr/web/study/v1.0/addClickScore')
export const submitActivityComment = endpoint('/vlmr/web/study/v1.0/submitActivityComment')
export const addPlayAllScore = endpoint('/vlmr/web/study/v1.0/addPlayAllScore')
export const addPlayScore = endpoint('/vlmr/web/study/v1.0/addPlayScore')

export const getLotteryActivityDetail = endpoint<LotteryActivityDetail>('/vlmr/web/study/getLotteryActivityDetail')
export const getLotteryResultList = endpoint<LotteryResult>('/vlmr/web/study/getLotteryResultList')
export const getLotteryTicket = endpoint<DrawTicket>('/vlmr/web/study/getLotteryTicket')
export const getAnswerActivityDetail = endpoint<AnswerActivityDetail>('/vlmr/web/study/getAnswerActivityDetail')
export const getAnswerTopicList = endpoint<{ topicPojoList?: AnswerTopic[] }>('/vlmr/web/study/getAnswerTopicList')
export const getAnswerResultList = endpoint<LotteryResult>('/vlmr/web/study/getAnswerResultList')
export const saveTopicStatus = endpoint('/vlmr/web/study/saveTopicStatus')
export const getAnswerTicket = endpoint<DrawTicket>('/vlmr/web/study/getAnswerTicket')

export const getAccompanyPromotionDetail = endpoint<AccompanyPromotion | null>(
  '/vlmr/accompany/4.4.407/promotion/detail',
  { ignoreToast: true },
)

export const getYearReport = endpoint<YearReport>('/vlmr/web/study/getYearReport')
