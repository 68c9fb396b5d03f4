import type { GratitudeRecord } from '@/apis/records/circle'
import { forumOf } from '../world/circle/forums'
import { personOf } from '../world/circle/people'
import type { Writing } from '../world/circle/post'
import { shownPosts } from '../world/circle/posts'
import { MOST_TIPS, tips, tipsFor, tipTargetOf } from '../world/circle/tips'
import { family, pageOf, refuse, type Call, type Said } from '../core/family'
import { buyWithCoins, cents, placeOrder } from '../world/payment/orders'

const AMOUNTS = [1, 2, 5, 6.6, 18, 66]
const FACES = 5
const AGREEMENT = `<h3>感恩须知</h3>
<p>一、感恩是您对作者的自愿赠与，用来表达认可和谢意，不是购买商品或服务。</p>
<p>二、感恩一经支付不予退还，请确认金额后再支付。</p>
<p>三、未成年人请在监护人同意后使用。</p>
<p>四、感恩后，您的头像会展示在该内容下方。</p>
<p>五、任何人不得诱导、强迫他人感恩。如有发现，请联系助教或客服。</p>`

const GIVEN = '1'
const THANKED = { POST: 1, COMMENT: 2, HELP: 3 }

/** The posts and comments for which a member gave or got a tip. */
function thanked({ world, fields, me }: Call): Said<GratitudeRecord>[] {
  const whose = Number(fields.searchUserId) || me().userId
  const theirs = tips(world).filter((tip) => (fields.gratitudeType === GIVEN ? tip.userId : tip.toUserId) === whose)
  return shownPosts(world).flatMap((post) => {
    const { forumName, forHelp } = forumOf(post.forumId) ?? {}
    const row = (kind: string, id: number, { content }: Writing, resourceType: number) =>
      theirs.some((tip) => tip.kind === kind && tip.id === id)
        ? [{ postId: post.postId, content, forumName, resourceType, gratitudeNum: tipsFor(world, kind, id).length }]
        : []
    return [
      ...row('post', post.postId, post, THANKED.POST),
      ...post.comments.flatMap((one) => row('comment', one.commentId, one, forHelp ? THANKED.HELP : THANKED.COMMENT)),
    ]
  })
}

export default family({
  interactRewardView: (call) => {
    const { kind, id } = tipTargetOf(call)
    const tippers = [...new Set(tipsFor(call.world, kind, id).map(({ userId }) => userId))]
    return {
      gratitudeAmount: AMOUNTS,
      remainingSum: call.me().coins / 100,
      gratitudeNum: tippers.length,
      gratitudeImage: tippers.slice(-FACES).map((userId) => personOf(call.world, userId).headImgUrl),
      gratitudeAgreement: AGREEMENT,
    }
  },

  // On an iPhone the coins are taken at once; elsewhere the order waits for its payment.
  createGratitudeOrder: (call) => {
    const { world, fields, platform } = call
    const { kind, id, title, toUserId = Number(fields.byUserId) } = tipTargetOf(call)
    const price = cents(fields.reward)
    if (!AMOUNTS.includes(Number(fields.reward))) refuse(1, '感恩金额有误')
    if (tipsFor(world, kind, id).length >= MOST_TIPS) refuse(1, '已达感恩上限')
    const place = platform === 'I' ? buyWithCoins : placeOrder
    const order = place(call, { kind: 'tip', subject: id, title, price, more: { target: kind, toUserId } })
    return { orderId: order.id, orderCode: order.no }
  },

  getCountGratitude: (call) => pageOf(thanked(call), call.fields.currentPage, call.fields.pageSize),
})
