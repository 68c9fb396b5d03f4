import { topPage } from '@/navigation'
import { cover, toast } from '@/platform/feedback'
import { releaseFile, type LocalFile } from '@/platform/files'
import { pickImages, type MediaSource } from '@/platform/mediaPicker'
import { uploadAliOss } from '@/services/uploads'
import { withTimeout } from '@/utils/wait'

/** A file that the member chose; it has its public address once it is uploaded. */
export interface Picked extends LocalFile {
  address?: string
}

/** A picker that fails is told here, and counts as one that was left without a choice. */
export function pickingFailed(): undefined {
  toast('选择失败，请重试')
}

const PATIENCE_MS = 60_000
/** The second tap of a fast finger would lay another picker over the first. */
const SECOND_TAP_MS = 600
let askedAt = 0

/** A photo for a page that has room for just one. The page is covered while that is made ready; nothing where none comes. */
export async function pickPhoto(source: MediaSource, compressed = true): Promise<LocalFile | undefined> {
  if (Date.now() - askedAt < SECOND_TAP_MS) return new Promise(() => {}) // the first tap answers
  askedAt = Date.now()
  const page = topPage.value
  try {
    const [chosen] = await pickImages({ count: 1, source, compressed }).finally(() => (askedAt = 0))
    if (!chosen) return undefined
    const file = await withTimeout(chosen(), PATIENCE_MS, new Error('late')).finally(cover('处理中...', page?.key))
    if (!page?.view.gone) return file
    releaseFile(file.path)
  } catch {
    if (!page?.view.gone) pickingFailed()
  }
}

/**
 * Uploads one after the other and answers the addresses in the same order. It stops at the first failure,
 * which `useAction` tells as "上传失败"; the next try sends only the files that have no address yet. `signal` gives it up.
 */
export async function uploadInOrder(files: readonly Picked[], signal?: AbortSignal): Promise<string[]> {
  const addresses: string[] = []
  for (const file of files) {
    file.address ??= (await uploadAliOss(file, true, undefined, signal)).data
    addresses.push(file.address)
  }
  return addresses
}
