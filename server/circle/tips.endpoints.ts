import { TIP_DIRECTION, TIP_RESOURCE, type GratitudeRecord } from '../../src/apis/records/tips'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findForum } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import { getVisiblePosts } from '../database/circle/posts'
import { getTips, getTipTarget, MAX_TIPS, placeTipOrder, getAllTips } from '../database/circle/tips'
import { parseCents } from '../database/payment/orders'

/** In yuan, or in coins on iPhones. */
const AMOUNTS = [1, 2, 5, 6.6, 18, 66]
const MAX_AVATARS = 5
const AGREEMENT = `<h3>感恩须知</h3>
<p>一、感恩是您对作者的自愿赠与，用来表达认可和谢意，不是购买商品或服务。</p>
<p>二、感恩一经支付不予退还，请确认金额后再支付。</p>
<p>三、未成年人请在监护人同意后使用。</p>
<p>四、感恩后，您的头像会展示在该内容下方。</p>
<p>五、任何人不得诱导、强迫他人感恩。如有发现，请联系助教或客服。</p>`

/** The posts and comments for which a user has given or received a tip. */
function getTippedTexts({ db, fields, requireUser }: Call): Complete<GratitudeRecord>[] {
  const userId = Number(fields.searchUserId) || requireUser().userId
  const areGiven = Number(fields.gratitudeType) === TIP_DIRECTION.GIVEN
  const userTips = getAllTips(db).filter((tip) => (areGiven ? tip.userId : tip.toUserId) === userId)
  const hasTip = (kind: string, id: number) =>
    userTips.some(({ targetKind, targetId }) => targetKind === kind && targetId === id)

  return getVisiblePosts(db).flatMap((post) => {
    const { postId } = post
    const forum = findForum(post.forumId)
    const tippedComments = post.comments.filter(({ commentId }) => hasTip('comment', commentId))
    const commentRows = tippedComments.map(({ commentId, content }) => ({
      postId,
      content,
      forumName: forum?.forumName,
      resourceType: forum?.isForHelp ? TIP_RESOURCE.HELP : TIP_RESOURCE.COMMENT,
      gratitudeNum: getTips(db, 'comment', commentId).length,
    }))
    if (!hasTip('post', postId)) return commentRows
    const postRow = {
      postId,
      content: post.content,
      forumName: forum?.forumName,
      resourceType: TIP_RESOURCE.POST,
      gratitudeNum: getTips(db, 'post', postId).length,
    }
    return [postRow, ...commentRows]
  })
}

export default defineEndpoints({
  // What the app shows before the user tips.
  interactRewardView: (call) => {
    const { kind, id } = getTipTarget(call)
    const tipperIds = [...new Set(getTips(call.db, kind, id).map(({ userId }) => userId))]
    return {
      gratitudeAmount: AMOUNTS,
      remainingSum: call.requireUser().coins / 100,
      gratitudeNum: tipperIds.length,
      gratitudeImage: tipperIds.slice(-MAX_AVATARS).map((userId) => getPerson(call.db, userId).headImgUrl),
      gratitudeAgreement: AGREEMENT,
    }
  },

  createGratitudeOrder: (call) => {
    const { kind, id } = getTipTarget(call)
    const { reward } = call.fields
    if (!AMOUNTS.includes(Number(reward))) rejectRequest('感恩金额有误')
    if (getTips(call.db, kind, id).length >= MAX_TIPS) rejectRequest('已达感恩上限')
    const order = placeTipOrder(call, parseCents(reward))
    return { orderId: order.id, orderCode: order.orderNo }
  },

  /** The posts and comments for which a user has given or received tips. */
  getCountGratitude: (call) => paginate(getTippedTexts(call), call.fields.currentPage, call.fields.pageSize),
})
