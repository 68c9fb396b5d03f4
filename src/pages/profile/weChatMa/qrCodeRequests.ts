/** Requests about the WeChat QR code on the user's business card. */

import { loadBusinessCard } from '@/apis/account'
import { createRejection, RequestError, requireData, RESPONSE_CODE, type Envelope } from '@/apis/http'
import { QR_CODE_STATUS } from '@/apis/records/account'
import { config } from '@/config'
import type { LocalFile } from '@/platform/files'
import { isAndroid } from '@/platform/system'
import { getSign } from '@/services/signing'
import { uploadFile } from '@/services/uploads'
import { parseJson } from '@/utils/json'

/** Uploads the picture of a QR code. Rejects with a message for the user. */
export async function uploadQrCode(file: LocalFile, signal: AbortSignal) {
  // The user is logged in, because `useQrCodeSubmission` first sends a request that requires it.
  const fields = { ...getSign({})!, sourceType: isAndroid() ? 'A' : 'I' }
  const options = { fileField: 'multipartFile', signal }
  const responseText = await uploadFile(`${config.API}/member/uploadQRCode`, fields, file, options)
  const { code, msg } = parseJson<Partial<Envelope>>(responseText) ?? {}
  if (code === RESPONSE_CODE.SUCCESS) return
  const message = msg || '上传失败，请刷新重试！'
  // A response without a code isn't from the server, so nobody knows whether the upload has arrived.
  throw code === undefined ? new RequestError(message, 'responseLost') : createRejection({ code, msg: message })
}

/** Loads the QR code that is in review. Resolves with `undefined` if there is none. */
export async function loadQrCodeInReview(): Promise<{ url: string } | undefined> {
  const { qrStatus, qrCodeUrl } = requireData(await loadBusinessCard())
  return qrStatus === QR_CODE_STATUS.PENDING ? { url: qrCodeUrl ?? '' } : undefined
}

export const hasQrCodeInReview = async () => (await loadQrCodeInReview()) !== undefined
