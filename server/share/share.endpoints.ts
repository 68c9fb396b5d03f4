/**
 * The endpoints for sharing pages of the app: the texts and pictures of shared links, and what the app reports about
 * shares.
 */

import { defineEndpoints, throwRejection } from '../core/endpoints'
import { redirectToApp } from '../core/webPage'
import { recordShare } from '../database/share/shares'
import { getShareText } from '../database/share/shareTexts'

export default defineEndpoints({
  // The address of a shared link. The link opens the page in the app.
  '/pages/*': { raw: redirectToApp },

  /** The title, the text and the picture of a shared link. */
  getShareSetting: ({ fields, user }) => {
    const { title, content, picture } = getShareText(fields.type)
    return {
      shareTitle: title,
      shareContent: content,
      shareLogo: `/static/square/${picture}.png`,
      userId: user?.userId ?? 0,
      // For chat lessons, the app uses this id if `userId` is 0. Here, that is only the case for guests, so both are 0.
      callerId: user?.userId ?? 0,
    }
  },

  /** A user has shared something. */
  addMemberShare: ({ db, fields, user }) => {
    // Guests can share, too. Their shares belong to no account, so they aren't stored.
    if (user) recordShare(db, user.userId, fields.resourceType, fields.resourceId)
  },

  /** A user has shared a chat lesson. The mock server doesn't count this, because no page shows the number. */
  shareTimesCount: ({ fields }) => {
    if (!fields.learnId) throwRejection('学习内容不存在')
  },

  /**
   * A user has shared a page of the web shop, and gets points for it. The mock server doesn't store the points, because
   * no page shows them.
   */
  savePointLog: ({ fields, requireUser }) => {
    if (Number(fields.userId) !== requireUser().userId) throwRejection('用户信息不一致')
  },
})
