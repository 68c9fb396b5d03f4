import { defineEndpoints } from '../core/endpoints'
import { getExpert } from '../database/lessons/experts'
import { formatYuan } from '../database/payment/orders'
import { svgResponse } from '../core/pictures/svg'
import { drawIntroduction, type Block } from '../core/pictures/introductions'
import { findTeamColumn, type TeamColumn } from '../database/team/columns'
import { earlyPrices, posterOffer } from '../database/catalogue/posters'

/** Posters that sell a column or the membership. */

function createTeamPoster({ title, line, topic, courses, validityDays, expert }: TeamColumn): Block[] {
  const { avatar, name, job, motto } = getExpert(expert)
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

export default defineEndpoints({
  columnProfile: (call) => {
    const { ware, poster, owned, onSale } = posterOffer(call, call.fields.teacType, call.fields.teacId)
    // The early price is shown only once, so that the price has changed when the user buys.
    earlyPrices(call.db).delete(Number(call.fields.teacId))
    return {
      buyState: owned,
      posterState: onSale,
      columnPrice: formatYuan(ware.price),
      recommendImage: call.origin + poster,
    }
  },

  '/team-posters/*': {
    raw(_, { pathParam }) {
      const column = findTeamColumn(pathParam.replace('.svg', ''))
      if (!column) return new Response(null, { status: 404 })
      return svgResponse(drawIntroduction(createTeamPoster(column)))
    },
  },
})
