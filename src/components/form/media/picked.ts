import { toast } from '@/platform/feedback'
import type { LocalFile } from '@/platform/files'
import { uploadAliOss } from '@/services/uploads'

/** A file that the member chose; it has its public address once it is uploaded. */
export interface Picked extends LocalFile {
  address?: string
}

/** A picker that fails is told here, and counts as one that was left without a choice. */
export function pickingFailed(): undefined {
  toast('选择失败，请重试')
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
