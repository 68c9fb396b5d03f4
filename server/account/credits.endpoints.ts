import { CREDIT_SOURCES, creditEntriesOf } from './credits'
import { family } from '../core/family'

const TICKET_CREDITS = 60
const total = (amounts: number[]) => amounts.reduce((sum, amount) => sum + amount, 0)

export default family({
  getIntegralSumGroupBySource: ({ world, member }) => {
    const entries = member ? creditEntriesOf(world, member.userId) : []
    const sums = Object.entries(CREDIT_SOURCES).map(([key, source], i) => {
      const sum = total(entries.filter((entry) => entry.source === key).map(({ amount }) => amount))
      return { source, integral: Math.abs(sum), type: Number(sum > 0), code: i + 1 }
    })
    return {
      totalIntegral: total(entries.map(({ amount }) => Math.max(0, amount))),
      ticketIntegral: TICKET_CREDITS,
      integralList: sums.filter(({ integral }) => integral),
    }
  },
})
