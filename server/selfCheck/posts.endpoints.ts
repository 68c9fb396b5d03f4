/** The endpoints for the posts in which users write what has improved since their last health self-check. */

import { CHECK_CATEGORY } from '../../src/apis/records/selfCheck'
import { defineEndpoints, throwRejection } from '../core/endpoints'
import { sendAsMilliseconds } from '../core/time'
import { findForbiddenWords, requireWriter } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { getVisiblePosts, publishPost } from '../database/circle/posts'
import { countChecks, getCheck, isCheckAboutUser } from '../database/selfCheck/checks'
import { getForm } from '../database/selfCheck/forms'

export default defineEndpoints({
  /** The posts about one check. */
  selfCheckRecord: ({ db, fields }) =>
    getVisiblePosts(db)
      .filter(({ selfCheck }) => selfCheck?.id === Number(fields.id))
      .sort((a, b) => b.writtenAt - a.writtenAt)
      .map(({ postId, selfCheck, content, writtenAt }) => ({
        id: postId,
        type: selfCheck?.category,
        content,
        createTime: sendAsMilliseconds(writtenAt),
      })),

  /** Publishes a post about one category of the user's own check, such as the symptoms. */
  selfCheckLearningCircle: (call) => {
    const { db, fields } = call
    const { userId } = requireWriter(call)
    const check = getCheck(db, fields.id)
    if (!isCheckAboutUser(check, userId)) return throwRejection('只能分享自己的自检')
    const category = Object.values(CHECK_CATEGORY).find((id) => id === Number(fields.type))
    if (!category) return throwRejection('分享类型有误')
    const content = fields.content?.trim()
    if (!content) return throwRejection('内容不能为空')
    const forbiddenWords = findForbiddenWords(content)
    // This doesn't count as an error: the app highlights the words, and the user can change the text.
    if (forbiddenWords.length) return { state: false, sensitiveWord: forbiddenWords }

    const imageUrls = (fields.imgList ?? '').split(',').filter(Boolean) // The field is empty if there are no images.
    const { id, name, coverUrl } = getForm(check.formId)
    publishPost(db, {
      userId,
      forumId: FORUM.SELF_CHECK,
      content,
      images: imageUrls,
      // A form has no learners, so this is the number of checks.
      topic: { id, name, picture: coverUrl, learnerCount: countChecks(db, id) },
      selfCheck: { id: check.id, category },
    })
    return { state: true, sensitiveWord: undefined }
  },
})
