import { getMessageToShow, isLoginRequired, RequestError } from '@/apis/http'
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

/**
 * Uploads a picked photo or video to the object store. The message of an error is meant for the user. That also applies
 * after an abort, so callers that abort have to ignore the error.
 */
export async function uploadToObjectStore(
  file: Pick<LocalFile, 'path'>,
  showLoading = true,
  folder = 'client-file',
  signal?: AbortSignal,
): Promise<UploadResult> {
  const hideOverlay = showLoading ? showLoadingOverlay('上传中...', topPage.value?.key) : () => {}
  try {
    const { bucketName, bucketUrl, accessKeyId, policy, signature } = await getAliOssToken(undefined, { signal })
    const key = [bucketName, folder, Date.now(), createUnguessableName()].join('/')
    const fields = { key, policy, OSSAccessKeyId: accessKeyId, success_action_status: '200', signature }
    await uploadFile(config.ossUpload.replace('{bucket}', bucketName), fields, file, { signal })
    return { success: true, data: `${bucketUrl}/${key}` }
  } catch (error) {
    const hasUserSeenMessage = getMessageToShow(error) === ''
    if (hasUserSeenMessage || isLoginRequired(error)) throw error
    // The error may have the reason `responseLost`. The caller would take that for the response to its own request,
    // which it only sends after the upload, and assume that the server may have received it.
    throw new RequestError('上传失败')
  } finally {
    hideOverlay()
  }
}

/** Creates a file name that nobody can guess, so that only users who get the file's address can load it. */
function createUnguessableName(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
}

/** The slowest connection for which a large file has enough time: 50 kB per second. */
const MIN_BYTES_PER_MS = 50

/**
 * Sends a file as a form with further fields, and returns the text of the response. `fileField` is the name of the form
 * field that contains the file.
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
  const timeoutMs = appConfig.networkTimeoutMs + content.size / MIN_BYTES_PER_MS
  const timer = setTimeout(() => request.abort(), timeoutMs)
  try {
    const response = await fetch(address, { method: 'POST', body: form, signal: request.signal })
    // As for all requests, any other status leaves open whether the server has received the file.
    if (response.status !== 200) throw new Error(`HTTP ${response.status}`)
    return await response.text()
  } catch {
    throw new RequestError('上传失败', 'responseLost')
  } finally {
    clearTimeout(timer)
    stopForwarding()
  }
}

// The platform's name for this function.
export { uploadToObjectStore as uploadAliOss }
