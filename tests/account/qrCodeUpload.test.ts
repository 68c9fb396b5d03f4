/** Tests the page on which users upload the WeChat QR code for their business card. */

import { expect, test, vi } from 'vitest'
import { QR_CODE_STATUS } from '@/apis/records/account'
import { useQrCodeUpload } from '@/pages/profile/weChatMa/useQrCodeUpload'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

vi.mock('@/components/form/media/pickPhoto', () => ({
  pickPhoto: async () => ({ path: 'blob:new', name: 'new.png', size: 1, type: 'image/png' }),
}))
vi.mock('@/services/uploads', () => ({ uploadFile: async () => JSON.stringify({ code: 1, msg: '二维码正在审核' }) }))

const { respond } = holdRequests()

test('if another QR code is already in review, the page shows that one, and not as rejected', async () => {
  const page = await runInPage(() =>
    useQrCodeUpload({ qrStatus: String(QR_CODE_STATUS.REJECTED), qrCodeUrl: '/old.png' }),
  )
  expect(page.showsRejectedCode.value).toBe(true)
  page.onButtonTap() // Selects a picture.
  await vi.waitFor(() => expect(page.shownUrl.value).toBe('blob:new'))

  page.onButtonTap() // Uploads the picture.
  await respond('buessinessShow', { qrStatus: QR_CODE_STATUS.REJECTED }) // The app asks before the upload.
  await respond('buessinessShow', { qrStatus: QR_CODE_STATUS.PENDING, qrCodeUrl: '/other.png' })
  expect(page.shownUrl.value).toContain('/other.png')
  expect(page.buttonText.value).toBe('审核中')
  expect(page.showsRejectedCode.value).toBe(false)
})
