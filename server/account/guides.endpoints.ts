/**
 * Guides to the app, and introductions to the platform's offers. Users share them as links, so guests can read them
 * too.
 */

import { defineEndpoints, throwRejection } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import { getRecording } from '../database/lessons/recordings'
import { toHtml } from '../database/lessons/toHtml'
import { GUIDES } from './guides'
import { INTRODUCTIONS, type Introduction } from './introductions'

export default defineEndpoints({
  /** A guide to the app, with its video. */
  getuseGuideVideo: ({ fields, origin }) => {
    const guide = findByKey(GUIDES, fields.useGuideType)
    if (!guide) return null // The app then shows an empty page.
    const { path, seconds } = getRecording(guide.video)
    return {
      useGuideTitle: guide.title,
      useGuideContent: toHtml(guide.text, origin),
      origurl: origin + path,
      bdimgPath: `/static/cover/${guide.cover}.png`,
      resourceDuration: seconds,
    }
  },

  /** The introductions to the platform's offers. */
  businessIntroductionPage: ({ fields, origin }) => {
    const rows = paginate(INTRODUCTIONS, fields.currentPage, fields.pageSize)
    return { records: rows.map((introduction) => toIntroductionRecord(introduction, origin)) }
  },

  /** One of these introductions. */
  businessIntroductionDetail: ({ fields, origin }) => {
    const introduction = INTRODUCTIONS.find(({ id }) => id === Number(fields.id))
    if (!introduction) throwRejection('业务简介不存在')
    return toIntroductionRecord(introduction, origin)
  },
})

const toIntroductionRecord = ({ id, name, logo, text }: Introduction, origin: string) => ({
  id,
  name,
  logo,
  content: toHtml(text, origin),
})
