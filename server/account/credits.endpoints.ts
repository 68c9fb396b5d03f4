import { CREDIT_SOURCES, creditEntriesOf } from '../world/account/credits'
import { family, pageOf, type Call } from '../core/family'

const TICKET_CREDITS = 60
const RULES = `<h3>怎样获得学分</h3>
<p>学完一节课、提交作业、参加平台活动，都可以获得学分。每一笔都能在学分详情里查到。</p>
<h3>学分有什么用</h3>
<p>部分线下课和实战班要求一定的学分才能报名，所需学分以报名页为准。</p>
<h3>请留意</h3>
<p>学分不是健康豆，不能抵扣费用，也不能转赠他人。</p>`

const total = (amounts: number[]) => amounts.reduce((sum, amount) => sum + amount, 0)
/** A source's code is its place among them, from 1. */
const SOURCES = Object.entries(CREDIT_SOURCES).map(([key, source], i) => ({ key, source, code: i + 1 }))

function entriesAsked({ world, fields, member }: Call) {
  const userId = Number(fields.searchUserId) || member?.userId
  return userId ? creditEntriesOf(world, userId) : []
}

export default family({
  getIntegralSumGroupBySource: (call) => {
    const entries = entriesAsked(call)
    const sums = SOURCES.map(({ key, source, code }) => {
      const sum = total(entries.filter((entry) => entry.source === key).map(({ amount }) => amount))
      return { source, integral: Math.abs(sum), type: Number(sum > 0), code }
    })
    return {
      totalIntegral: total(entries.map(({ amount }) => amount)),
      ticketIntegral: TICKET_CREDITS,
      integralList: sums.filter(({ integral }) => integral),
    }
  },

  getIntegralList: (call) => {
    const { source, pageNumber, pageSize } = call.fields
    const key = SOURCES.find(({ code }) => code === Number(source))?.key
    const entries = entriesAsked(call).filter((entry) => entry.source === key)
    return pageOf(entries, pageNumber, pageSize).map(({ title, amount, time }) => ({
      title,
      integral: Math.abs(amount),
      createTime: time,
    }))
  },

  getRule: () => ({ content: RULES }),
})
