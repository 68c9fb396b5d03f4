import { expect, test } from 'vitest'
import { QR_CODE_STATUS } from '@/apis/records/account'
import { computeSignature } from '../../server/core/signature'
import { getSeedUser } from '../../server/core/users'
import { approveQrCode, getBusinessCard } from '../../server/database/account/businessCards'
import { SIGNATURE_SETTINGS, startHttpServer } from '../support/httpServer'

const { server, createToken } = await startHttpServer()

const MAX_BYTES = 2 * 1024 ** 2

/** Sends a picture for the business card, and returns the server's message. */
async function uploadQrCode({ token, sign, bytes = 10 }: { token: string; sign?: string; bytes?: number }) {
  const body = new FormData()
  body.append('token', token)
  body.append('sign', sign ?? computeSignature({ token }, SIGNATURE_SETTINGS))
  body.append('sourceType', 'A')
  body.append('multipartFile', new Blob([new Uint8Array(bytes)], { type: 'image/png' }))
  const response = await fetch(`${server.url}/member/uploadQRCode`, { method: 'POST', body })
  return (await response.json()).msg
}

test('the mock server accepts a QR code only if the request and the picture are valid, and no review is pending', async () => {
  const token = createToken('teamLeader')
  expect(await uploadQrCode({ token: 'unknown' })).toBe('登录已过期，请重新登录')
  expect(await uploadQrCode({ token, sign: 'forged' })).toBe('签名错误')
  expect(await uploadQrCode({ token: createToken('newUser') }), 'this user has no card').toBe('暂无权限')
  expect(await uploadQrCode({ token, bytes: MAX_BYTES + 1 })).toBe('图片大小不能超过2M')
  expect(await uploadQrCode({ token, bytes: MAX_BYTES })).toBe('success')
  expect(await uploadQrCode({ token })).toBe('二维码正在审核中')

  const { userId } = getSeedUser(server.db, 'teamLeader')
  approveQrCode(server.db, userId)
  expect(getBusinessCard(server.db, userId).qrCodeStatus).toBe(QR_CODE_STATUS.APPROVED)
})
