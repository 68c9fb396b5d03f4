import { formOf, storeFile } from '../world/uploads/store'
import { cardOf, REVIEW } from '../world/account/cards'
import { callerAs, holds } from '../world/account/standing'
import { family, Refusal, refuse, type Call } from '../core/family'

const LARGEST_PICTURE = 2 * 1024 ** 2
const NO_CARD = '您还没有开通个人名片'

async function takeCode(call: Call, picture: unknown) {
  const { world, origin } = call
  const { userId } = callerAs(call, 'cardCode')
  const card = cardOf(world, userId)
  if (card.review === REVIEW.PENDING) refuse(1, '二维码正在审核中')
  if (!(picture instanceof Blob) || !picture.type.startsWith('image/')) refuse(1, '请选择图片')
  if (picture.size > LARGEST_PICTURE) refuse(1, '图片大小不能超过2M')
  card.codePicture = origin + (await storeFile(world, `cards/${world.id()}`, userId, picture))
  card.review = REVIEW.PENDING
}

export default family({
  buessinessShow: (call) => {
    const { userId, headImgUrl, telephone } = callerAs(call, 'businessCard', NO_CARD)
    const { active, review, codePicture, realname, telphone, profession, address } = cardOf(call.world, userId)
    return {
      realname,
      telphone,
      profession,
      address,
      headimgurl: headImgUrl,
      tel: telephone,
      beUse: Number(active),
      qrCodeAuthority: holds(call.world, userId, 'cardCode'),
      qrStatus: review,
      qrCodeUrl: codePicture,
    }
  },

  buessinessSetting: (call) => {
    const { userId } = callerAs(call, 'businessCard', NO_CARD)
    const { realname, telphone, profession, address, beUse } = call.fields
    if (!realname || !telphone || !profession || !address) refuse(1, '名片信息不完整')
    Object.assign(cardOf(call.world, userId), { realname, telphone, profession, address, active: beUse === '1' })
  },

  '/member/uploadQRCode': {
    raw: async (request, _call, signed) => {
      const form = await formOf(request)
      const fields = ['token', 'sign', 'sourceType'].map((name) => [name, String(form.get(name) ?? '')])
      try {
        await takeCode(signed(Object.fromEntries(fields)), form.get('multipartFile'))
        return Response.json({ code: 0, msg: 'success' })
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        return Response.json({ code: error.code, msg: error.msg })
      }
    },
  },
})
