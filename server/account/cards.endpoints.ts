import { readForm, storeFile } from '../database/uploads/store'
import { cardOf, REVIEW } from '../database/account/cards'
import { callerAs, holds } from '../database/account/standing'
import { defineEndpoints, ApiError, rejectRequest, type Call } from '../core/endpoints'

/** Business cards, and the WeChat QR codes on them. */

const MAX_PICTURE_BYTES = 2 * 1024 ** 2
const NO_CARD = '您还没有开通个人名片'

export default defineEndpoints({
  buessinessShow: (call) => {
    const { userId, headImgUrl, telephone } = callerAs(call, 'businessCard', NO_CARD)
    const { active, review, codePicture, realname, telphone, profession, address } = cardOf(call.db, userId)
    return {
      realname,
      telphone,
      profession,
      address,
      headimgurl: headImgUrl,
      tel: telephone,
      beUse: Number(active),
      qrCodeAuthority: holds(call.db, userId, 'cardCode'),
      qrStatus: review,
      qrCodeUrl: codePicture,
    }
  },

  buessinessSetting: (call) => {
    const { userId } = callerAs(call, 'businessCard', NO_CARD)
    const { realname, telphone, profession, address, beUse } = call.fields
    if (!realname || !telphone || !profession || !address) rejectRequest('名片信息不完整')
    Object.assign(cardOf(call.db, userId), { realname, telphone, profession, address, active: beUse === '1' })
  },

  '/member/uploadQRCode': {
    raw: async (request, _call, authenticate) => {
      const form = await readForm(request)
      const fields = ['token', 'sign', 'sourceType'].map((name) => [name, String(form.get(name) ?? '')])
      try {
        await storeQrCode(authenticate(Object.fromEntries(fields)), form.get('multipartFile'))
        return Response.json({ code: 0, msg: 'success' })
      } catch (error) {
        if (!(error instanceof ApiError)) throw error
        return Response.json({ code: error.code, msg: error.msg })
      }
    },
  },
})

/** Stores the uploaded picture. It then has to be reviewed. */
async function storeQrCode(call: Call, picture: unknown) {
  const { db, origin } = call
  const { userId } = callerAs(call, 'cardCode')
  const card = cardOf(db, userId)
  if (card.review === REVIEW.PENDING) rejectRequest('二维码正在审核中')
  if (!(picture instanceof Blob) || !picture.type.startsWith('image/')) rejectRequest('请选择图片')
  if (picture.size > MAX_PICTURE_BYTES) rejectRequest('图片大小不能超过2M')
  card.codePicture = origin + (await storeFile(db, `cards/${db.createId()}`, userId, picture))
  card.review = REVIEW.PENDING
}
