import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { getColumnStatus } from '../database/catalogue/columnStatus'
import { getHomePage } from '../database/home/homePage'
import { findColumn, membership, PLATFORM_WRITER_ID, type Column } from '../database/lessons/columns'
import { getExpert } from '../database/lessons/experts'
import { getCatalogueLessons } from '../database/lessons/lessons'
import { createPastedHtml } from '../database/lessons/pastedHtml'
import { toHtml } from '../database/lessons/toHtml'
import { ownsCourse, type BuyStatus } from '../database/membership/ownership'
import { getUpgradeOffer } from '../database/membership/upgrade'
import { formatYuan } from '../database/payment/orders'

/** For the pages that sell a column or the membership. */

const getColumn = (id: string) => findColumn(id) ?? rejectRequest('专栏不存在')

/** Like `getColumnStatus`, but returns `SINGLE` if the user has bought at least one course of the column. */
function getPurchaseStatus({ db, user }: Call, { id }: Column): BuyStatus {
  const status = getColumnStatus(db, user, id)
  if (status !== 'MEMBER') return status
  const hasCourse = getCatalogueLessons('course', id).some((course) => ownsCourse(db, user?.userId, course.id))
  return hasCourse ? 'SINGLE' : 'MEMBER'
}

/** The ids of spoken introductions start here, above the ids of all lessons. */
const FIRST_INTRODUCTION_ID = 60_000

/** The audio in which the teacher introduces a column. The mock server sends the first course that has a recording. */
function getSpokenIntroduction({ origin }: Call, column: Column) {
  const course = getCatalogueLessons('course', column.id).find(({ path }) => path)
  if (!course) return { audioPlayAddress: '', audioId: 0, duration: 0, audioIntroduction: '' }
  return {
    audioPlayAddress: origin + course.path,
    audioId: FIRST_INTRODUCTION_ID + column.id,
    duration: course.seconds,
    audioIntroduction: `先听一段：${course.title}`,
  }
}

/**
 * The introduction of this column ends with a text that editors have copied from another website. So the app has to
 * show unusual HTML.
 */
const COLUMN_WITH_PASTED_TEXT = 12

function getCourseIntroduction({ origin }: Call, { id, introduction }: Column): string {
  const html = toHtml(introduction, origin)
  return id === COLUMN_WITH_PASTED_TEXT ? html + createPastedHtml(origin) : html
}

function getMembershipOffer({ db, user, origin }: Call) {
  const { price, secondsLeft } = getUpgradeOffer(db, user?.userId)
  const isVip = Boolean(user?.isVip)
  return {
    columnId: getHomePage(db).mainColumnId,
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
    purchased: getColumnStatus(db, user, id) === 'MEMBER' ? 0 : 1,
    price: formatYuan(price),
  }
}

/** The `type` in requests for `introduction`. Any other type stands for a column. */
const MEMBERSHIP = '1'

export default defineEndpoints({
  /** Despite its name, this endpoint returns everything for the page that sells a column. */
  getTeacherDetail: (call) => {
    const { db, user, fields, origin } = call
    const column = getColumn(fields.columnId)
    const expert = getExpert(column.expertId)
    const upgrade = getUpgradeOffer(db, user?.userId)
    const userBuyStatus = getPurchaseStatus(call, column)
    return {
      vipprice: column.writerId === PLATFORM_WRITER_ID ? formatYuan(upgrade.price) : null,
      columnPrice: formatYuan(column.price),
      userBuyStatus,
      countDown: userBuyStatus === 'COLUMN' ? upgrade.secondsLeft : 0,
      ...getSpokenIntroduction(call, column),
      courseIntroduction: getCourseIntroduction(call, column),
      teacherIntroduction: toHtml(`## ${expert.name} · ${expert.job}\n${expert.biography.trim()}`, origin),
      teacherLogo: column.cover,
      shareTitle: column.name,
      shareContent: column.subtitle,
      shareLogo: column.cover.replace('/cover/', '/square/'),
    }
  },

  introduction: (call) => {
    const { type, columnId } = call.fields
    return type === MEMBERSHIP ? getMembershipOffer(call) : getColumnOffer(call, getColumn(columnId))
  },

  buyFreeVip: ({ db, requireUser }) => {
    const user = requireUser()
    if (user.isVip) rejectRequest('您已经是会员了')
    if (getUpgradeOffer(db, user.userId).price > 0) rejectRequest('暂不符合免费升级条件')
    user.isVip = true
  },
})
