/**
 * The endpoints for business cards, and for the WeChat QR codes on them. Misspelled names such as `buessinessShow` and
 * `telphone` are those of the platform's API.
 */

import { QR_CODE_STATUS } from '../../src/apis/records/account'
import { ApiError, defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { getBusinessCard } from '../database/account/businessCards'
import { hasRole, requireRole } from '../database/account/roles'
import { readForm, storeFile } from '../database/uploads/store'

const MAX_QR_CODE_BYTES = 2 * 1024 ** 2

const requireCardOwner = (call: Call) => requireRole(call, 'cardOwner', '您还没有开通个人名片')

export default defineEndpoints({
  /** The user's business card. */
  buessinessShow: (call) => {
    const { userId, headImgUrl, telephone } = requireCardOwner(call)
    const card = getBusinessCard(call.db, userId)
    return {
      realname: card.realname,
      telphone: card.phone,
      profession: card.profession,
      address: card.address,
      headimgurl: headImgUrl,
      tel: telephone, // The phone number of the account.
      beUse: Number(card.isVisibleToOthers),
      qrCodeAuthority: hasRole(call.db, userId, 'cardQrCodeOwner'),
      qrStatus: card.qrCodeStatus,
      qrCodeUrl: card.qrCodeUrl,
    }
  },

  /** Changes the user's business card. */
  buessinessSetting: (call) => {
    const { userId } = requireCardOwner(call)
    const { realname, telphone, profession, address, beUse } = call.fields
    if (!realname || !telphone || !profession || !address) throwRejection('名片信息不完整')
    const card = getBusinessCard(call.db, userId)
    card.realname = realname
    card.phone = telphone
    card.profession = profession
    card.address = address
    card.isVisibleToOthers = beUse === '1'
  },

  /**
   * Uploads the WeChat QR code. The app sends a multipart form, which only a raw handler can read. Raw handlers also
   * have to check the login and to create the response.
   */
  '/member/uploadQRCode': {
    raw: async (request, _call, authenticate) => {
      const form = await readForm(request)
      const getText = (name: string) => String(form.get(name) ?? '')
      const signedFields = { token: getText('token'), sign: getText('sign'), sourceType: getText('sourceType') }
      try {
        const call = authenticate(signedFields)
        await storeQrCode(call, form.get('multipartFile'))
        return Response.json({ code: 0, msg: 'success' })
      } catch (error) {
        if (!(error instanceof ApiError)) throw error
        return Response.json({ code: error.code, msg: error.msg })
      }
    },
  },
})

/** Stores the uploaded QR code, which the platform's staff then have to review. */
async function storeQrCode(call: Call, picture: unknown) {
  const { db, origin } = call
  const { userId } = requireRole(call, 'cardQrCodeOwner')
  const card = getBusinessCard(db, userId)
  if (card.qrCodeStatus === QR_CODE_STATUS.PENDING) throwRejection('二维码正在审核中')
  if (!(picture instanceof Blob) || !picture.type.startsWith('image/')) throwRejection('请选择图片')
  if (picture.size > MAX_QR_CODE_BYTES) throwRejection('图片大小不能超过2M')
  const path = await storeFile(db, `cards/${db.createId()}`, userId, picture)
  card.qrCodeUrl = origin + path
  card.qrCodeStatus = QR_CODE_STATUS.PENDING
}
