import type { RecommendColumn, RecommendPoster } from '@/apis/records/referral'
import { config } from '@/config'
import { write } from '@/features/referral/posters'
import { queryOf, routeText } from '@/navigation'
import { canvasToPng, loadFace, loadPicture } from '@/services/pictures'
import { drawPortrait, drawQrCode } from '@/services/pictures/drawing'
import { shorten } from '@/utils/shorten'

const WIDTH = 580
const HEIGHT = 720

export const isMembership = ({ columnId }: RecommendColumn) => Number(columnId) === 0

export function invitationLink(row: RecommendColumn, promoteId: number | undefined): string {
  const ware = isMembership(row) ? { type: 'VIP' } : { columnId: row.columnId, teacherId: row.teacherId }
  const query = queryOf({ ...ware, promoteId })
  return config.url + routeText({ path: 'pages/profile/vipAndColumnPage/VipAndColumnPage', query })
}

/** Without its ground it says nothing; without the face it still does. */
export async function drawPoster({ backgroundImg = '', headImg, name }: RecommendPoster, link: string) {
  const [ground, face] = await Promise.all([loadPicture(backgroundImg), loadFace(headImg)])
  return canvasToPng(WIDTH, HEIGHT, (pen) => {
    pen.drawImage(ground, 0, 0, WIDTH, HEIGHT)
    if (face) drawPortrait(pen, face, { x: 36, y: 546, size: 48 })
    pen.fillStyle = '#d8d8d8'
    pen.fillRect(428, 558, 128, 128)
    drawQrCode(pen, link, { x: 430, y: 560, size: 124 })
    write(pen, shorten(name, 8), 94, 580, 'bold 32px', '#242c2f')
  })
}
