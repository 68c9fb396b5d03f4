/** The endpoints for the pages that sell a column or the membership. */

import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { canStudyColumn, getColumnStatus, NOT_AVAILABLE } from '../database/catalogue/columnStatus'
import { getHomePage } from '../database/home/homePage'
import { membership, PLATFORM_WRITER_ID, requireColumn, type Column } from '../database/lessons/columns'
import { getExpert } from '../database/lessons/experts'
import { getListedLessons } from '../database/lessons/lessons'
import { createPastedHtml } from '../database/lessons/pastedHtml'
import { toHtml } from '../database/lessons/toHtml'
import { ownsCourse, type BuyStatus } from '../database/membership/ownership'
import { getMembershipPrice } from '../database/membership/upgrade'
import { formatYuan } from '../database/payment/orders'

/** The `type` in requests for `introduction`. Any other type stands for a column. */
const MEMBERSHIP_TYPE = '1'

/** The spoken introduction of column 12 has the id 60012. The ids of all lessons are lower. */
const INTRODUCTION_ID_OFFSET = 60_000

/**
 * The introduction of this column ends with HTML that looks as if it was copied from another website. It shows whether
 * the app can handle that.
 */
const COLUMN_WITH_PASTED_TEXT_ID = 12

export default defineEndpoints({
  /** Despite its name, this endpoint returns everything for the page that sells a column. */
  getTeacherDetail: (call) => {
    const { db, user, fields, origin } = call
    const column = requireColumn(fields.columnId)
    const expert = getExpert(column.expertId)
    const membershipPrice = getMembershipPrice(db, user?.userId)
    const userBuyStatus = getPurchaseStatus(call, column)
    return {
      // The membership only includes the platform's own columns.
      vipprice: column.writerId === PLATFORM_WRITER_ID ? formatYuan(membershipPrice.price) : null,
      columnPrice: formatYuan(column.price),
      userBuyStatus,
      // Users who have bought a column can upgrade to the membership for less during this time.
      countDown: userBuyStatus === 'COLUMN' ? membershipPrice.secondsLeft : 0,
      ...getSpokenIntroduction(call, column),
      courseIntroduction: getWrittenIntroduction(call, column),
      teacherIntroduction: toHtml(`## ${expert.name} · ${expert.job}\n${expert.biography.trim()}`, origin),
      teacherLogo: column.cover,
      shareTitle: column.name,
      shareContent: column.subtitle,
      shareLogo: column.cover.replace('/cover/', '/square/'),
    }
  },

  /** Returns a picture that introduces the membership or a column, with the price. */
  introduction: (call) => {
    const { type, columnId } = call.fields
    return type === MEMBERSHIP_TYPE ? getMembershipOffer(call) : getColumnOffer(call, requireColumn(columnId))
  },

  /** Gives the user the membership for free if they have already paid enough for columns. See `getMembershipPrice`. */
  buyFreeVip: ({ db, requireUser }) => {
    const user = requireUser()
    if (user.isVip) throwRejection('您已经是会员了')
    if (getMembershipPrice(db, user.userId).price > 0) throwRejection('暂不符合免费升级条件')
    user.isVip = true
  },
})

/** Returns how the user owns the column. `SINGLE` means that they only own some of its courses. */
function getPurchaseStatus({ db, user }: Call, { id }: Column): BuyStatus {
  const status = getColumnStatus(db, user, id)
  if (status !== NOT_AVAILABLE) return status
  const hasCourse = getListedLessons('course', id).some((course) => ownsCourse(db, user?.userId, course.id))
  return hasCourse ? 'SINGLE' : NOT_AVAILABLE
}

/** The audio in which the teacher introduces a column. The mock server sends the first course that has a recording. */
function getSpokenIntroduction({ origin }: Call, column: Column) {
  const course = getListedLessons('course', column.id).find(({ audioPath }) => audioPath)
  if (!course) return { audioPlayAddress: '', audioId: 0, duration: 0, audioIntroduction: '' }
  return {
    audioPlayAddress: origin + course.audioPath,
    audioId: INTRODUCTION_ID_OFFSET + column.id,
    duration: course.audioSeconds,
    audioIntroduction: `先听一段：${course.title}`,
  }
}

function getWrittenIntroduction({ origin }: Call, { id, introduction }: Column): string {
  const html = toHtml(introduction, origin)
  return id === COLUMN_WITH_PASTED_TEXT_ID ? html + createPastedHtml(origin) : html
}

function getMembershipOffer({ db, user, origin }: Call) {
  const { price, secondsLeft } = getMembershipPrice(db, user?.userId)
  const isVip = Boolean(user?.isVip)
  return {
    columnId: getHomePage(db).mainColumnId, // The app opens this column after the purchase.
    columnName: membership.name,
    countDown: isVip ? 0 : secondsLeft,
    introduceImg: `${origin}/introductions/member.svg`,
    purchased: isVip ? 1 : 0,
    price: formatYuan(price),
  }
}

function getColumnOffer({ db, user, origin }: Call, { id, name, price }: Column) {
  return {
    columnId: id,
    columnName: name,
    countDown: 0,
    introduceImg: `${origin}/introductions/${id}.svg`,
    purchased: canStudyColumn(db, user, id) ? 1 : 0,
    price: formatYuan(price),
  }
}
