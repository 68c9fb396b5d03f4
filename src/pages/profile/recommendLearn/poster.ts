import type { RecommendColumn, RecommendPoster } from '@/apis/records/referral'
import { config } from '@/config'
import { drawText } from '@/features/referral/posters'
import { buildLink, toQuery } from '@/navigation'
import { canvasToPng, loadAvatar, loadPicture } from '@/services/pictures'
import { drawAvatar, drawQrCode } from '@/services/pictures/drawing'
import { truncate } from '@/utils/truncate'

const WIDTH = 580
const HEIGHT = 720

export const isMembership = ({ columnId }: RecommendColumn) => Number(columnId) === 0

export function buildInvitationUrl(row: RecommendColumn, promoteId: number | undefined): string {
  const product = isMembership(row) ? { type: 'VIP' } : { columnId: row.columnId, teacherId: row.teacherId }
  const query = toQuery({ ...product, promoteId })
  return config.url + buildLink('pages/profile/vipAndColumnPage/VipAndColumnPage', query)
}

/** Resolves with a `data:` URL. Rejects if the background can't be loaded. If the avatar can't be loaded, it is left out. */
export async function drawPoster({ backgroundImg = '', headImg, name }: RecommendPoster, link: string) {
  const [background, avatar] = await Promise.all([loadPicture(backgroundImg), loadAvatar(headImg)])
  return canvasToPng(WIDTH, HEIGHT, (context) => {
    context.drawImage(background, 0, 0, WIDTH, HEIGHT)
    if (avatar) drawAvatar(context, avatar, { x: 36, y: 546, size: 48 })
    context.fillStyle = '#d8d8d8'
    context.fillRect(428, 558, 128, 128)
    drawQrCode(context, link, { x: 430, y: 560, size: 124 })
    drawText(context, truncate(name, 8), 94, 580, 'bold 32px', '#242c2f')
  })
}
