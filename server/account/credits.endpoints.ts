import { CREDIT_SOURCES, creditEntriesOf } from '../database/account/credits'
import { defineEndpoints, type Call } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'

/** Study credits (学分), which users earn by learning. */

/** So many credits are required for some classes. */
const TICKET_CREDITS = 60
const RULES = `<h3>怎样获得学分</h3>
<p>学完一节课、提交作业、参加平台活动，都可以获得学分。每一笔都能在学分详情里查到。</p>
<h3>学分有什么用</h3>
<p>部分线下课和实战班要求一定的学分才能报名，所需学分以报名页为准。</p>
<h3>请留意</h3>
<p>学分不是健康豆，不能抵扣费用，也不能转赠他人。</p>`

/** The app knows each source by its number. */
const SOURCES = Object.entries(CREDIT_SOURCES).map(([key, name], i) => ({ key, name, code: i + 1 }))

export default defineEndpoints({
  getIntegralSumGroupBySource: (call) => {
    const entries = getRequestedEntries(call)
    const sums = SOURCES.map(({ key, name, code }) => {
      const entriesOfSource = entries.filter((entry) => entry.source === key)
      const sum = sumBy(entriesOfSource, ({ amount }) => amount)
      return { source: name, integral: Math.abs(sum), type: Number(sum > 0), code }
    })
    return {
      totalIntegral: sumBy(entries, ({ amount }) => amount),
      ticketIntegral: TICKET_CREDITS,
      integralList: sums.filter(({ integral }) => integral),
    }
  },

  getIntegralList: (call) => {
    const { source, pageNumber, pageSize } = call.fields
    const sourceKey = SOURCES.find(({ code }) => code === Number(source))?.key
    const entries = getRequestedEntries(call).filter((entry) => entry.source === sourceKey)
    return paginate(entries, pageNumber, pageSize).map(({ title, amount, time }) => ({
      title,
      integral: Math.abs(amount),
      createTime: time,
    }))
  },

  getRule: () => ({ content: RULES }),
})

/** The entries of the user with `searchUserId`, or else of the user who calls. */
function getRequestedEntries({ db, fields, user }: Call) {
  const userId = Number(fields.searchUserId) || user?.userId
  return userId ? creditEntriesOf(db, userId) : []
}
