/**
 * The texts about tickets, in the notation of `toHtml`. For example, `![camp-1]` is the picture with that name.
 * `origin` is the address of this server, from which the pictures are loaded.
 */

import { MINUTE } from '../core/time'
import { toHtml } from '../database/lessons/toHtml'
import { TIME_TO_PAY_MS } from '../database/payment/timeToPay'
import type { Training } from '../database/training/trainings'

const TICKET_NOTES = `
1. 门票实行**实名制**，请凭本人身份证入场，不可转让。
2. 门票不含往返交通；提供食宿的活动，可在购票后另行预订。
3. 开课前 7 天以上可联系助教申请全额退款，此后不再退款。
4. 下单后请在 ${TIME_TO_PAY_MS / MINUTE} 分钟内支付，超时名额将自动释放。`

const createTrainingDescription = (pictureName: string) => `
道理都懂，回到家却用不出来？这一次我们坐到一起，带着自己家里的真实问题，跟老师一步一步练。
![${pictureName}]
## 你会带走什么
- 一套回家当天就能用的方法
- 一份为自己家庭写下的 21 天行动计划
- 一位持续陪伴答疑的助教
## 现场安排
- 上午：老师讲解，案例拆解
- 下午：六人小组演练，老师逐组点评
- 结束前：自由提问，制定计划`

/** A course in the seed data of the lessons. */
const COURSE_TO_REVIEW = 2001

const REFRESHER_DESCRIPTION = `
复训门票面向参加过线下课的老学员，只收取场地和资料费用。
1. 请通过助教发来的报名链接购票，一人一票。
2. 当天 8:30 开始签到，请携带身份证。
3. 无法到场的，请在开课前申请退票。
课前可以先温习[这节课](/pages/home/courseDetail/CourseDetail?courseId=${COURSE_TO_REVIEW})。`

/** The help text of the sign-up form. */
const SIGN_UP_NOTES = `
请填写与身份证一致的姓名和号码，现场凭身份证签到。
每个身份证号在同一场活动中只能报名一次。
实战班结业学员自动享受学员价。`

export const getTicketNotes = (origin: string) => toHtml(TICKET_NOTES, origin)
export const getSignUpNotes = (origin: string) => toHtml(SIGN_UP_NOTES, origin)

export function getTrainingDescription({ pictureName }: Training, origin: string): string {
  // The page shows the training's own picture, such as `camp-1`, as its cover. So the text contains the next, `camp-2`.
  const nextPicture = pictureName.replace(/\d+$/, (number) => String(Number(number) + 1))
  return toHtml(createTrainingDescription(nextPicture), origin)
}

export const getRefresherDescription = (origin: string) => toHtml(REFRESHER_DESCRIPTION, origin)
