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
    await uploadFile(config.ossUpload.replace('{bucket}', bucketName), fields, file, { signal })
    return { success: true, data: `${bucketUrl}/${key}` }
  } catch (error) {
    const isMessageShown = getUnshownMessage(error) === ''
    if (isMessageShown || isLoginRequired(error)) throw error
    // Replaces the error of a lost response. With that error, a form would assume that the server may have received the
    // form itself, although only the upload has failed.
    throw new RequestError('上传失败')
  } finally {
    hideOverlay()
  }
}

/** Letters and digits that nobody confuses, so without 0 and O, 1 and l. */
const UNAMBIGUOUS_CHARACTERS = 'ABCDEFGHJKMNPQRSTWXYZabcdefhijkmnprstwxyz2345678'

/**
 * Returns the random part of a file's name. Nobody can guess it, so only users who get the address can load the file.
 */
function createRandomString(length = 32): string {
  const randomNumbers = crypto.getRandomValues(new Uint32Array(length))
  const characters = Array.from(
    randomNumbers,
    (number) => UNAMBIGUOUS_CHARACTERS[number % UNAMBIGUOUS_CHARACTERS.length],
  )
  return characters.join('')
}

/** Large files get more time than small ones: enough for a connection with 50 kB per second. */
const MIN_BYTES_PER_MS = 50

/**
 * Sends a file as a form with further fields, and returns the text of the response. `fileField` is the file's name in
 * the form.
 */
export async function uploadFile(
  address: string,
  fields: Record<string, string>,
  { path }: Pick<LocalFile, 'path'>,
  { fileField = 'file', signal }: { fileField?: string; signal?: AbortSignal } = {},
): Promise<string> {
  const content = await readFile(path).catch(() => {
    throw new RequestError('上传失败')
  })
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  form.append(fileField, content) // must come last: the object store ignores all fields after the file

  const request = new AbortController()
  const stopForwarding = forwardAbort(signal, request)
  const timer = setTimeout(() => request.abort(), appConfig.networkTimeoutMs + content.size / MIN_BYTES_PER_MS)
  try {
    const response = await fetch(address, { method: 'POST', body: form, signal: request.signal })
    if (response.status !== 200) throw new Error(`HTTP ${response.status}`)
    return await response.text()
  } catch {
    throw new RequestError('上传失败', 'responseLost')
  } finally {
    clearTimeout(timer)
    stopForwarding()
  }
}
