import type { LocalFile } from '@/platform/files'
import { uploadToObjectStore } from '@/services/uploads'

/** A photo or video that the user has picked on the phone. */
export interface UploadableFile extends LocalFile {
  /** The public URL. Undefined until the file is uploaded. */
  url?: string
}

/**
 * Uploads the files one by one, and returns their URLs in the same order. Stops at the first failure and throws it.
 * Each uploaded file keeps its URL in `url`, so that a retry uploads only the rest.
 */
export async function uploadInOrder(files: readonly UploadableFile[], signal?: AbortSignal): Promise<string[]> {
  const urls: string[] = []
  for (const file of files) {
    file.url ??= await uploadFile(file, signal)
    urls.push(file.url)
  }
  return urls
}

async function uploadFile(file: LocalFile, signal?: AbortSignal): Promise<string> {
  const showsLoadingOverlay = true
  const defaultFolder = undefined
  const { data: url } = await uploadToObjectStore(file, showsLoadingOverlay, defaultFolder, signal)
  return url
}
