import type { InvitePoster } from '@/apis/records/tickets'
import { storage } from '@/platform/storage'
import { canvasToPng, loadFace, loadPicture } from '@/services/pictures'
import { drawPortrait } from '@/services/pictures/drawing'
import { firstLetters } from '@/utils/shorten'

const WIDTH = 654
const HEIGHT = 920
const MIDDLE = WIDTH / 2
const WIDEST_NAME = 416

/** The page that chose the content has left its code; opened by its address, the server's serves. */
const loadCode = ({ qrCode = '' }: InvitePoster) => {
  const own = storage.get<string>('inviteQrcodeUrl')
  return own ? loadPicture(own).catch(() => loadPicture(qrCode)) : loadPicture(qrCode)
}

export async function drawInvitation(poster: InvitePoster): Promise<string> {
  const { backgroundImg, headImg, name = '' } = poster
  const [ground, head, code] = await Promise.all([
    backgroundImg ? loadPicture(backgroundImg) : undefined,
    loadFace(headImg),
    loadCode(poster),
  ])

  return canvasToPng(WIDTH, HEIGHT, (pen) => {
    if (ground) pen.drawImage(ground, 0, 0, WIDTH, HEIGHT)
    if (head) {
      pen.fillStyle = '#fff'
      pen.beginPath()
      pen.arc(MIDDLE, 260, 64, 0, 2 * Math.PI)
      pen.fill()
      drawPortrait(pen, head, { x: MIDDLE - 56, y: 204, size: 112 })
    }
    pen.drawImage(code, 226, 570, 200, 200)
    Object.assign(pen, { font: 'bold 36px sans-serif', textAlign: 'center', fillStyle: '#242C2F' })
    pen.fillText(pen.measureText(name).width > WIDEST_NAME ? `${firstLetters(name, 13)}...` : name, MIDDLE, 384)
  })
}
