import type { InvitationColumn, RecommendPoster } from '@/apis/records/referral'
import { config } from '@/config'
import { drawText } from '@/features/referral/posters'
import { buildLink, toQuery } from '@/navigation'
import { drawPng, loadAvatar, loadPicture } from '@/services/pictures'
import { drawAvatar, drawQrCode } from '@/services/pictures/drawing'
import { truncate } from '@/utils/truncate'

const WIDTH = 580
const HEIGHT = 720

export const isMembership = ({ columnId }: InvitationColumn) => Number(columnId) === 0

/** Returns the link in the QR code of a poster. It leads to a page that sells the column or the membership. */
export function buildInvitationUrl(column: InvitationColumn, promoteId: number | undefined): string {
  const product = isMembership(column) ? { type: 'VIP' } : { columnId: column.columnId, teacherId: column.teacherId }
  const query = toQuery({ ...product, promoteId })
  return config.url + buildLink('pages/profile/vipAndColumnPage/VipAndColumnPage', query)
}

/**
 * Draws the poster, and resolves with a `data:` URL. Rejects if the background can't be loaded. If the user's avatar
 * can't be loaded, the poster has none.
 */
export async function drawPoster({ backgroundImg = '', headImg, name }: RecommendPoster, link: string) {
  const [background, avatar] = await Promise.all([loadPicture(backgroundImg), loadAvatar(headImg)])
  return drawPng(WIDTH, HEIGHT, (context) => {
    context.drawImage(background, 0, 0, WIDTH, HEIGHT)
    if (avatar) drawAvatar(context, avatar, { x: 36, y: 546, size: 48 })
    // The gray square shows as a frame around the QR code.
    context.fillStyle = '#d8d8d8'
    context.fillRect(428, 558, 128, 128)
    drawQrCode(context, link, { x: 430, y: 560, size: 124 })
    drawText(context, truncate(name, 8), { x: 94, y: 580, font: 'bold 32px', color: '#242c2f' })
  })
}
