/**
 * The endpoints with which users apply to share the platform's video channel in WeChat. They enter their WeChat id, and
 * receive the QR code of an invitation.
 */

import { defineEndpoints } from '../core/endpoints'
import { createQrCodePng } from '../core/pictures/qrCode'
import { hasRole } from '../database/account/roles'
import { getInvitedSharers } from './videoSharers'

/** How WeChat answers an application. */
const RESULT = { INVITED: 0, INVALID_WECHAT_ID: 10070000, ALREADY_SHARER: 10070001, TOO_MANY_SHARERS: 10070002 }
const MAX_INVITED_SHARERS = 50
const WECHAT_ID = /^[a-z][\w-]{5,19}$/i

export default defineEndpoints({
  /** Applies for the right to share the channel. */
  getVideoMarkQRCode: ({ db, fields, requireUser }) => {
    const { userId } = requireUser()
    const wechatId = fields.username ?? ''
    const invitedSharers = getInvitedSharers(db)
    const isFull = !invitedSharers.has(userId) && invitedSharers.size >= MAX_INVITED_SHARERS
    if (hasRole(db, userId, 'videoSharer')) return createRefusal(RESULT.ALREADY_SHARER)
    if (!WECHAT_ID.test(wechatId)) return createRefusal(RESULT.INVALID_WECHAT_ID)
    if (isFull) return createRefusal(RESULT.TOO_MANY_SHARERS)
    invitedSharers.set(userId, wechatId)
    const qrCode = createQrCodePng(`https://velmora.example/sharer/${wechatId}`)
    return { code: RESULT.INVITED, qrcodeImgBase64: qrCode.toString('base64') }
  },

  /** Whether the user has accepted the invitation. */
  getVideoMarkTwiceAffirm: ({ db, requireUser }) => hasRole(db, requireUser().userId, 'videoSharer'),
})

/** Creates the response for an application that WeChat refuses. The request succeeds, but there is no QR code. */
const createRefusal = (code: number) => ({ code, qrcodeImgBase64: undefined })
