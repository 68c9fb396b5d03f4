import { GUIDES } from './guides'
import { introductions } from './introductions'
import { looseFamily as family, lookUp, pageOf, refuse } from '../core/family'
import { html, recording } from '../world/lessons/content'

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

  businessIntroductionPage: ({ fields }) => ({
    records: pageOf(introductions, fields.currentPage, fields.pageSize).map(({ id, name, logo }) => ({
      id,
      name,
      logo,
    })),
  }),

  businessIntroductionDetail: ({ fields, origin }) => {
    const { text, ...head } = introductions.find(({ id }) => id === Number(fields.id)) ?? refuse(1, '业务简介不存在')
    return { ...head, content: html(text, origin) }
  },
})
