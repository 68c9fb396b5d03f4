import { conduct } from '../circle/conduct'
import type { Call } from '../../core/endpoints'
import { formatDuration } from '../../core/time'
import { assistant, recommended, type Piece } from './content'

/** Fields that the records of all kinds of lessons share. */

/** What depends on who reads. */
export const readerFields = ({ db, user }: Call) => ({
  black: user !== undefined && conduct(db).blacklist.has(user.userId),
  // Members have their study group already.
  userAttention: Boolean(user?.isVip),
  unconcernedImage: '/static/icon/qr-code.png',
  recommendTel: user && assistant.telephone,
  recommendHeadPortrait: user && assistant.avatar,
  recommendRealName: user && assistant.name,
  recommendAddress: user && assistant.address,
  lockStatus: user && false,
  qrCodeUrl: user && '/static/icon/qr-code.png',
})

/** What the audio bar needs of any lesson; courses say more. */
export const soundOf = ({ origin }: Call, { path, seconds }: Pick<Piece, 'path' | 'seconds'>) => ({
  resourceAddress: path && origin + path,
  resourceDuration: formatDuration(seconds),
  audioDuration: seconds,
  courseId: undefined,
  courseBeFree: undefined,
  columnId: undefined,
  writerId: undefined,
  trainingId: undefined,
})

export const readingFor = (piece: Piece) =>
  recommended(piece).map(({ kind: type, id, title, cover: image }) => ({ type, id, title, image }))
