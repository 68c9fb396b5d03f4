import { conduct } from '../circle/conduct'
import type { Call } from '../../core/family'
import { assistant, recommended, type Piece } from './content'

/** Fields that the records of all kinds of lessons share. */

/** What depends on who reads. */
export const readerFields = ({ world, member }: Call) => ({
  black: member !== undefined && conduct(world).blacklist.has(member.userId),
  // Members have their study group already.
  userAttention: Boolean(member?.vip),
  unconcernedImage: '/static/icon/qr-code.png',
  ...(member && {
    recommendTel: assistant.telephone,
    recommendHeadPortrait: assistant.avatar,
    recommendRealName: assistant.name,
    recommendAddress: assistant.address,
    lockStatus: false,
    qrCodeUrl: '/static/icon/qr-code.png',
  }),
})

export const readingFor = (piece: Piece) =>
  recommended(piece).map(({ kind: type, id, title, cover: image }) => ({ type, id, title, image }))
