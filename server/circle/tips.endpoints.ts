/** Tips for posts, comments and other content. The names of endpoints and fields call them gratitude or reward. */

import { TIP_DIRECTION, TIP_RESOURCE, type GratitudeRecord } from '../../src/apis/records/tips'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findForum } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import { getVisiblePosts } from '../database/circle/posts'
import { getAllTips, getTips, getTipTarget, MAX_TIPS_PER_TARGET, placeTipOrder } from '../database/circle/tips'
import { parseCents } from '../database/payment/orders'

/** In yuan, or in coins on iPhones. */
const TIP_AMOUNTS = [1, 2, 5, 6.6, 18, 66]
/** The app shows the avatars of the latest users who have tipped. */
const MAX_AVATARS = 5
const TERMS_HTML = `<h3>感恩须知</h3>
<p>一、感恩是您对作者的自愿赠与，用来表达认可和谢意，不是购买商品或服务。</p>
<p>二、感恩一经支付不予退还，请确认金额后再支付。</p>
<p>三、未成年人请在监护人同意后使用。</p>
<p>四、感恩后，您的头像会展示在该内容下方。</p>
<p>五、任何人不得诱导、强迫他人感恩。如有发现，请联系助教或客服。</p>`

function getTippedTexts({ db, fields, requireUser }: Call): Complete<GratitudeRecord>[] {
  const userId = Number(fields.searchUserId) || requireUser().userId
  const wantsGivenTips = Number(fields.gratitudeType) === TIP_DIRECTION.GIVEN
  const userTips = getAllTips(db).filter((tip) => (wantsGivenTips ? tip.senderId : tip.receiverId) === userId)
  const hasTip = (kind: 'post' | 'comment', id: number) =>
    userTips.some(({ targetKind, targetId }) => targetKind === kind && targetId === id)

  return getVisiblePosts(db).flatMap((post) => {
    const { postId } = post
    const forum = findForum(post.forumId)
    const commentType = forum?.isForHelp ? TIP_RESOURCE.HELP : TIP_RESOURCE.COMMENT
    const rows: Complete<GratitudeRecord>[] = []
    function addRow(kind: 'post' | 'comment', id: number, content: string, resourceType: number) {
      const gratitudeNum = getTips(db, kind, id).length
      rows.push({ postId, content, forumName: forum?.forumName, resourceType, gratitudeNum })
    }
    if (hasTip('post', postId)) addRow('post', postId, post.content, TIP_RESOURCE.POST)
    for (const { commentId, content } of post.comments) {
      if (hasTip('comment', commentId)) addRow('comment', commentId, content, commentType)
    }
    return rows
  })
}

export default defineEndpoints({
  /** What the app shows before the user tips. */
  interactRewardView: (call) => {
    const { kind, id } = getTipTarget(call)
    const senderIds = [...new Set(getTips(call.db, kind, id).map(({ senderId }) => senderId))]
    return {
      gratitudeAmount: TIP_AMOUNTS,
      remainingSum: call.requireUser().coins / 100, // Coins are stored in hundredths.
      gratitudeNum: senderIds.length,
      gratitudeImage: senderIds.slice(-MAX_AVATARS).map((userId) => getPerson(call.db, userId).headImgUrl),
      gratitudeAgreement: TERMS_HTML,
    }
  },

  createGratitudeOrder: (call) => {
    const { kind, id } = getTipTarget(call)
    const { reward } = call.fields
    if (!TIP_AMOUNTS.includes(Number(reward))) rejectRequest('感恩金额有误')
    if (getTips(call.db, kind, id).length >= MAX_TIPS_PER_TARGET) rejectRequest('已达感恩上限')
    const order = placeTipOrder(call, parseCents(reward))
    return { orderId: order.id, orderCode: order.orderNo }
  },

  /** The posts and comments for which a user has given or received tips. */
  getCountGratitude: (call) => paginate(getTippedTexts(call), call.fields.currentPage, call.fields.pageSize),
})
