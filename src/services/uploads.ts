import { getAliOssToken } from '@/apis/common'
import { follow, RequestError, untold } from '@/apis/http'
import { config } from '@/config'
import { topPage } from '@/navigation'
import { appConfig } from '@/navigation/appConfig'
import { cover } from '@/platform/feedback'
import { readFile, type LocalFile } from '@/platform/files'

interface UploadResult {
  success: boolean
  data: string
}

/** Without the signs that people take for one another. */
const SIGNS = 'ABCDEFGHJKMNPQRSTWXYZabcdefhijkmnprstwxyz2345678'
const randomString = (length = 32) =>
  Array.from(crypto.getRandomValues(new Uint32Array(length)), (n) => SIGNS[n % SIGNS.length]).join('')

/** Puts a picked photo or video into the object store; `data` is its public address. Fails with the words for the member. */
export async function uploadAliOss(
  file: Pick<LocalFile, 'path'>,
  showLoading = true,
  folder = 'client-file',
  signal?: AbortSignal,
): Promise<UploadResult> {
  const uncover = showLoading ? cover('上传中...', topPage.value?.key) : () => {}
  try {
    const { bucketName, bucketUrl, accessKeyId, policy, signature } = await getAliOssToken(undefined, { signal })
    const key = [bucketName, folder, Date.now(), randomString()].join('/')
    const fields = { key, policy, OSSAccessKeyId: accessKeyId, success_action_status: '200', signature }
    await sendFile(
      config.ossUpload.replace('{bucket}', () => bucketName),
      fields,
      file,
      { signal },
    )
    return { success: true, data: `${bucketUrl}/${key}` }
  } catch (error) {
    // A picture whose upload failed is no part of anything yet: nothing was handed in.
    const needsLogin = error instanceof RequestError && error.asksForLogin
    throw untold(error) && !needsLogin ? new RequestError('上传失败') : error
  } finally {
    uncover()
  }
}

/** Even a slow line carries this many bytes in a millisecond; a long video gets the time it needs. */
const SLOWEST = 50

/** Sends a file as a form, as it stands, and answers the server's text. `part` names the file in it, `signal` gives it up. */
export async function sendFile(
  address: string,
  fields: Record<string, string>,
  { path }: Pick<LocalFile, 'path'>,
  { part = 'file', signal }: { part?: string; signal?: AbortSignal } = {},
): Promise<string> {
  const late = new AbortController()
  const undo = follow(signal, late)
  let timer: ReturnType<typeof setTimeout> | undefined
  try {
    const content = await readFile(path)
    const form = new FormData()
    for (const [name, value] of Object.entries(fields)) form.append(name, value)
    form.append(part, content) // the store reads nothing behind the file
    timer = setTimeout(() => late.abort(), appConfig.networkTimeout + content.size / SLOWEST)
    const answer = await fetch(address, { method: 'POST', body: form, signal: late.signal })
    if (answer.status === 200) return await answer.text()
  } catch {
    /* said below */
  } finally {
    clearTimeout(timer)
    undo()
  }
  throw new RequestError('上传失败', { lost: true })
}
