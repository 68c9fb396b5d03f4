/** Study credits (学分), which users earn by learning. The platform's API calls them "integral". */

import { defineEndpoints, type Call } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { getCreditEntries } from '../database/account/credits'

/** How many credits a user needs to register for a class that requires credits. */
const REQUIRED_CREDITS = 60

/** What users earn credits with. The app selects a source by its `code`. */
const SOURCES = [
  { code: 1, key: 'lesson', name: '学习课程' },
  { code: 2, key: 'homework', name: '提交作业' },
  { code: 3, key: 'event', name: '参加活动' },
  { code: 4, key: 'ticket', name: '门票报名' },
] as const

const RULES_HTML = `<h3>怎样获得学分</h3>
<p>学完一节课、提交作业、参加平台活动，都可以获得学分。每一笔都能在学分详情里查到。</p>
<h3>学分有什么用</h3>
<p>部分线下课和实战班要求一定的学分才能报名，所需学分以报名页为准。</p>
<h3>请留意</h3>
<p>学分不是健康豆，不能抵扣费用，也不能转赠他人。</p>`

export default defineEndpoints({
  /** How many credits the user has earned from each source. */
  getIntegralSumGroupBySource: (call) => {
    const entries = getRequestedEntries(call)
    const sums = SOURCES.map(({ code, key, name }) => {
      const entriesOfSource = entries.filter(({ source }) => source === key)
      const sum = sumBy(entriesOfSource, ({ amount }) => amount)
      // The amount is always positive. `type` is 1 if the user has earned the credits, and 0 if they have spent them.
      return { source: name, integral: Math.abs(sum), type: sum > 0 ? 1 : 0, code }
    })
    return {
      totalIntegral: sumBy(entries, ({ amount }) => amount),
      ticketIntegral: REQUIRED_CREDITS,
      integralList: sums.filter(({ integral }) => integral > 0),
    }
  },

  /** The credits from one source. */
  getIntegralList: (call) => {
    const { source: requestedCode, pageNumber, pageSize } = call.fields
    const requestedSource = SOURCES.find(({ code }) => code === Number(requestedCode))?.key
    const entries = getRequestedEntries(call).filter(({ source }) => source === requestedSource)
    return paginate(entries, pageNumber, pageSize).map(({ title, amount, createdAt }) => ({
      title,
      integral: Math.abs(amount),
      createTime: createdAt,
    }))
  },

  /** How users earn credits. */
  getRule: () => ({ content: RULES_HTML }),
})

/**
 * Returns the credits of the user in `searchUserId`, or by default those of the current user. Guests have none. A
 * user's profile links to their credits, so everybody can see them.
 */
function getRequestedEntries({ db, fields, user }: Call) {
  const userId = Number(fields.searchUserId) || user?.userId
  return userId ? getCreditEntries(db, userId) : []
}
