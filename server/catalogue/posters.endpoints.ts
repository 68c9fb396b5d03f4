import { family } from '../core/family'
import { experts } from '../world/lessons/content'
import { yuan } from '../world/payment/orders'
import { svgResponse } from '../core/pictures/artwork'
import { introduction, type Block } from '../core/pictures/introductions'
import { teamColumnOf, type TeamColumn } from '../world/team/columns'
import { earlyPrices, posterOffer } from '../world/catalogue/posters'

function teamPoster({ title, line, topic, courses, validityDays, expert }: TeamColumn): Block[] {
  const { avatar, name, job, motto } = experts.find(({ id }) => id === expert)!
  return [
    { hero: `/static/cover/${topic}-1.png`, title, line },
    { heading: '你会学到' },
    { points: courses.map((course) => course.title) },
    { heading: '带队老师' },
    { picture: avatar, title: `${name} · ${job}`, line: motto },
    { heading: '学习时间' },
    { text: `加入后${validityDays}天内，全部课程都可以反复学习。` },
  ]
}

export default family({
  columnProfile: (call) => {
    const { ware, poster, owned, onSale } = posterOffer(call, call.fields.teacType, call.fields.teacId)
    earlyPrices(call.world).delete(Number(call.fields.teacId)) // whoever looks twice finds another one
    return { buyState: owned, posterState: onSale, columnPrice: yuan(ware.price), recommendImage: call.origin + poster }
  },

  '/team-posters/*': {
    raw(_, { rest }) {
      const column = teamColumnOf(rest.replace('.svg', ''))
      if (!column) return new Response(null, { status: 404 })
      return svgResponse(introduction(teamPoster(column)))
    },
  },
})
