import type { InvitePoster } from '@/apis/records/tickets'
import { invitationQrCodeFile } from '@/services/handovers/classes'
import { drawPng, loadAvatar, loadPicture } from '@/services/pictures'
import { drawAvatar } from '@/services/pictures/drawing'
import { getFirstCharacters } from '@/utils/truncate'

/** All lengths are in pixels. The background has free space for the avatar, the name and the QR code at these positions. */
const WIDTH = 654
const HEIGHT = 920
const CENTER = WIDTH / 2
const AVATAR = { size: 112, top: 204, borderWidth: 8 }
const NAME_BASELINE = 384
const MAX_NAME_WIDTH = 416
/** A wider name is cut off after this many characters. */
const SHORT_NAME_LENGTH = 13
const QR_CODE = { size: 200, left: 226, top: 570 }

/** Draws the poster that invites to a class, and returns it as a PNG. */
export async function drawInvitation(poster: InvitePoster): Promise<string> {
  const { backgroundImg, headImg, name = '' } = poster
  const [background, avatar, qrCode] = await Promise.all([
    backgroundImg ? loadPicture(backgroundImg) : undefined,
    loadAvatar(headImg),
    loadQrCode(poster),
  ])

  return drawPng(WIDTH, HEIGHT, (context) => {
    if (background) context.drawImage(background, 0, 0, WIDTH, HEIGHT)
    if (avatar) {
      const radius = AVATAR.size / 2
      context.fillStyle = '#fff'
      context.beginPath()
      context.arc(CENTER, AVATAR.top + radius, radius + AVATAR.borderWidth, 0, 2 * Math.PI)
      context.fill()
      drawAvatar(context, avatar, { x: CENTER - radius, y: AVATAR.top, size: AVATAR.size })
    }
    context.drawImage(qrCode, QR_CODE.left, QR_CODE.top, QR_CODE.size, QR_CODE.size)
    Object.assign(context, { font: 'bold 36px sans-serif', textAlign: 'center', fillStyle: '#242C2F' })
    const isNameTooWide = context.measureText(name).width > MAX_NAME_WIDTH
    context.fillText(isNameTooWide ? `${getFirstCharacters(name, SHORT_NAME_LENGTH)}...` : name, CENTER, NAME_BASELINE)
  })
}

/** The page on which the user chose the class has stored a QR code. If that is missing, the server's is used. */
async function loadQrCode({ qrCode = '' }: InvitePoster) {
  const storedFile = invitationQrCodeFile.get()
  if (!storedFile) return loadPicture(qrCode)
  return loadPicture(storedFile).catch(() => loadPicture(qrCode))
}
