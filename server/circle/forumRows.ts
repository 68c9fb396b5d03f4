/** What the endpoints for forums and for posts have in common. */

import { CIRCLE_ERROR } from '../../src/apis/records/circle'
import { throwRejectionWithCode, type Call } from '../core/endpoints'
import { findForum, type Forum } from '../database/circle/forums'

export const getRequestedForum = ({ fields }: Call): Forum =>
  findForum(fields.forumId) ?? throwRejectionWithCode(CIRCLE_ERROR.NOT_FOUND, '该版块已关闭')

/** Converts a forum to the row that the server sends. */
export const toForumRow = ({ forumId, forumName, pictureName }: Forum) => ({
  id: forumId,
  forumId,
  forumName,
  masterImage: `/static/square/${pictureName}-1.png`,
  forumImage: `/static/square/${pictureName}-2.png`,
})
