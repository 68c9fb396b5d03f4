import { getUnshownMessage, isLoginRequired, RequestError } from '@/apis/http'
import { getAliOssToken } from '@/apis/uploads'
import { config } from '@/config'
import { topPage } from '@/navigation'
import { appConfig } from '@/navigation/appConfig'
import { showLoadingOverlay } from '@/platform/feedback'
import { readFile, type LocalFile } from '@/platform/files'
import { forwardAbort } from '@/utils/abort'

interface UploadResult {
  /** Always true: a failed upload throws an error. */
  success: boolean
  /** The file's public address. */
  data: string
}

/** Uploads a picked photo or video to the object store. The message of an error is meant for the user. */
export async function uploadAliOss(
  file: Pick<LocalFile, 'path'>,
  showLoading = true,
  folder = 'client-file',
  signal?: AbortSignal,
): Promise<UploadResult> {
  const hideOverlay = showLoading ? showLoadingOverlay('上传中...', topPage.value?.key) : () => {}
  try {
    const { bucketName, bucketUrl, accessKeyId, policy, signature } = await getAliOssToken(undefined, { signal })
    const key = [bucketName, folder, Date.now(), createRandomString()].join('/')
    const fields = { key, policy, OSSAccessKeyId: accessKeyId, success_action_status: '200', signature }
    const uploadUrl = config.ossUpload.replace('{bucket}', () => bucketName)
    await uploadFile(uploadUrl, fields, file, { signal })
    return { success: true, data: `${bucketUrl}/${key}` }
  } catch (error) {
    // An expired login, for example, is handled elsewhere, so that error is passed on.
    const isForCaller = getUnshownMessage(error) !== '' && !isLoginRequired(error)
    if (!isForCaller) throw error
    // The error of a lost response is replaced by a plain one. A form would otherwise conclude that the server may have
    // received the form itself, although only the upload has failed.
    throw new RequestError('上传失败')
  } finally {
    hideOverlay()
  }
}

/** Letters and digits that nobody confuses, so without 0 and O, 1 and l. */
const UNAMBIGUOUS_CHARACTERS = 'ABCDEFGHJKMNPQRSTWXYZabcdefhijkmnprstwxyz2345678'
const createRandomString = (length = 32) =>
  Array.from(
    crypto.getRandomValues(new Uint32Array(length)),
    (number) => UNAMBIGUOUS_CHARACTERS[number % UNAMBIGUOUS_CHARACTERS.length],
  ).join('')

/** The slowest connection that a large video must still get through on. */
const MIN_BYTES_PER_MS = 50

/**
 * Sends a file as a form with further fields, and returns the text of the response.
 * `fileField` is the file's name in the form.
 */
export async function uploadFile(
  address: string,
  fields: Record<string, string>,
  { path }: Pick<LocalFile, 'path'>,
  { fileField = 'file', signal }: { fileField?: string; signal?: AbortSignal } = {},
): Promise<string> {
  const request = new AbortController()
  const stopForwarding = forwardAbort(signal, request)
  let timer: ReturnType<typeof setTimeout> | undefined
  try {
    const content = await readFile(path)
    const form = new FormData()
    for (const [name, value] of Object.entries(fields)) form.append(name, value)
    form.append(fileField, content) // must come last: the object store ignores all fields after the file
    timer = setTimeout(() => request.abort(), appConfig.networkTimeoutMs + content.size / MIN_BYTES_PER_MS)
    const response = await fetch(address, { method: 'POST', body: form, signal: request.signal })
    if (response.status === 200) return await response.text()
  } catch {
    // Every failure ends in the error below.
  } finally {
    clearTimeout(timer)
    stopForwarding()
  }
  throw new RequestError('上传失败', 'responseLost')
}
