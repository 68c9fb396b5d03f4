import { GUIDES } from './guides'
import { introductions } from './introductions'
import { family, lookUp, pageOf, refuse } from '../core/family'
import { html, recording } from '../world/lessons/content'

const introduced = ({ text, ...head }: (typeof introductions)[number], origin: string) => ({
  ...head,
  content: html(text, origin),
})

/** Guides and introductions are shared as links, so guests read them too. */
export default family({
  getuseGuideVideo: ({ fields, origin }) => {
    const guide = lookUp(GUIDES, fields.useGuideType)
    if (!guide) return null
    const { path, seconds } = recording(guide.film)
    return {
      useGuideTitle: guide.title,
      useGuideContent: html(guide.text, origin),
      origurl: origin + path,
      bdimgPath: `/static/cover/${guide.cover}.png`,
      resourceDuration: seconds,
    }
  },

  businessIntroductionPage: ({ fields, origin }) => ({
    records: pageOf(introductions, fields.currentPage, fields.pageSize).map((one) => introduced(one, origin)),
  }),

  businessIntroductionDetail: ({ fields, origin }) =>
    introduced(introductions.find(({ id }) => id === Number(fields.id)) ?? refuse(1, '业务简介不存在'), origin),
})
