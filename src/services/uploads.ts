import { getAliOssToken } from '@/apis/common'
import { RequestError } from '@/apis/http'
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
): Promise<UploadResult> {
  const uncover = showLoading ? cover('上传中...', topPage.value?.key) : () => {}
  try {
    const { bucketName, bucketUrl, accessKeyId, policy, signature } = await getAliOssToken()
    const key = [bucketName, folder, Date.now(), randomString()].join('/')
    const fields = { key, policy, OSSAccessKeyId: accessKeyId, success_action_status: '200', signature }
    await sendFile(
      config.ossUpload.replace('{bucket}', () => bucketName),
      fields,
      file,
    )
    return { success: true, data: `${bucketUrl}/${key}` }
  } finally {
    uncover()
  }
}

/** Even a slow line carries this many bytes in a millisecond; a long video gets the time it needs. */
const SLOWEST = 50

/** Sends a file as a form, as it stands, and answers the server's text. `part` names the file in it. */
export async function sendFile(
  address: string,
  fields: Record<string, string>,
  { path }: Pick<LocalFile, 'path'>,
  part = 'file',
): Promise<string> {
  const late = new AbortController()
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
  }
  throw new RequestError('上传失败', { data: '上传失败' })
}
