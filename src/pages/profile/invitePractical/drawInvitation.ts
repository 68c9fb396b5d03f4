import type { InvitePoster } from '@/apis/records/ticketInvitations'
import { invitationQrCodeFile } from '@/services/handovers/classes'
import { drawPng, loadAvatar, loadPicture } from '@/services/pictures'
import { drawAvatar } from '@/services/pictures/drawing'
import { truncate } from '@/utils/truncate'

// All lengths are in rpx. The background has free space for the avatar, the name and the QR code at these positions.

const WIDTH = 654
const HEIGHT = 920
const CENTER = WIDTH / 2
const AVATAR = { size: 112, top: 204, borderWidth: 8 }
const NAME_BASELINE = 384
const MAX_NAME_WIDTH = 416

/** If a name is wider, it is cut off after this many characters. */
const SHORT_NAME_LENGTH = 13
const QR_CODE = { size: 200, left: 226, top: 570 }

/** Draws the poster that invites others to a class, and returns the `data:` address of the PNG. */
export async function drawInvitation(poster: InvitePoster): Promise<string> {
  const { backgroundImg, headImg, name = '' } = poster
  const [background, avatar, qrCode] = await Promise.all([
    backgroundImg ? loadPicture(backgroundImg) : undefined,
    loadAvatar(headImg),
    loadQrCode(poster),
  ])

  return drawPng(WIDTH, HEIGHT, (context) => {
    if (background) context.drawImage(background, 0, 0, WIDTH, HEIGHT)
    if (avatar) drawAvatarWithBorder(context, avatar)
    context.drawImage(qrCode, QR_CODE.left, QR_CODE.top, QR_CODE.size, QR_CODE.size)
    drawName(context, name)
  })
}

function drawAvatarWithBorder(context: CanvasRenderingContext2D, avatar: HTMLImageElement) {
  const radius = AVATAR.size / 2
  context.fillStyle = '#fff'
  context.beginPath()
  context.arc(CENTER, AVATAR.top + radius, radius + AVATAR.borderWidth, 0, 2 * Math.PI)
  context.fill()
  drawAvatar(context, avatar, { x: CENTER - radius, y: AVATAR.top, size: AVATAR.size })
}

/** Draws the name of the user who sends the invitation. A name that is too long ends with three dots. */
export function drawName(context: CanvasRenderingContext2D, name: string) {
  context.font = 'bold 36px sans-serif'
  context.textAlign = 'center'
  context.fillStyle = '#242C2F'
  const isTooWide = context.measureText(name).width > MAX_NAME_WIDTH
  const shownName = isTooWide ? truncate(name, SHORT_NAME_LENGTH) : name
  context.fillText(shownName, CENTER, NAME_BASELINE)
}

/** Loads the QR code that the previous page has stored. If there is none, or it can't be read, loads the server's. */
async function loadQrCode({ qrCode = '' }: InvitePoster) {
  const storedFile = invitationQrCodeFile.get()
  if (!storedFile) return loadPicture(qrCode)
  return loadPicture(storedFile).catch(() => loadPicture(qrCode))
}
