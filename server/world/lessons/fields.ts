import { conduct } from '../circle/conduct'
import type { Call } from '../../core/family'
import { clock } from '../../core/time'
import { assistant, recommended, type Piece } from './content'

/** Fields that the records of all kinds of lessons share. */

/** What depends on who reads. */
export const readerFields = ({ world, member }: Call) => ({
  black: member !== undefined && conduct(world).blacklist.has(member.userId),
  // Members have their study group already.
  userAttention: Boolean(member?.vip),
  unconcernedImage: '/static/icon/qr-code.png',
  recommendTel: member && assistant.telephone,
  recommendHeadPortrait: member && assistant.avatar,
  recommendRealName: member && assistant.name,
  recommendAddress: member && assistant.address,
  lockStatus: member && false,
  qrCodeUrl: member && '/static/icon/qr-code.png',
})

/** What the audio bar needs of any lesson; courses say more. */
export const soundOf = ({ origin }: Call, { path, seconds }: Pick<Piece, 'path' | 'seconds'>) => ({
  resourceAddress: path && origin + path,
  resourceDuration: clock(seconds),
  audioDuration: seconds,
  courseId: undefined,
  courseBeFree: undefined,
  columnId: undefined,
  writerId: undefined,
  trainingId: undefined,
})

export const readingFor = (piece: Piece) =>
  recommended(piece).map(({ kind: type, id, title, cover: image }) => ({ type, id, title, image }))
