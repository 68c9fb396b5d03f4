import { computed, onScopeDispose, ref, watch } from 'vue'
import { getPictureUrl } from '@/config'
import type { ZarvicLicense } from '@/features/programme/license'
import { releaseLocalFile } from '@/platform/files'
import { downloadLicensePicture, renderCertificate } from './certificate'
import { CertificateError } from './paintCertificate'

/**
 * The picture of a license. The server has a picture of some licenses, in `imageUrl`. The app draws the others from the
 * data in `certificate`.
 */
export function useLicensePicture(getLicense: () => ZarvicLicense | undefined) {
  /** The picture as a file on the phone. Empty if there is none. */
  const localPath = ref('')
  const isGenerating = ref(false)
  /** `useLicenseActions` also sets this, if the picture can't be saved or shared. */
  const errorMessage = ref('')
  /** Aborts when the license changes or the page closes, because the picture of that license isn't needed any more. */
  let licenseChange = new AbortController()

  function reset() {
    licenseChange.abort()
    licenseChange = new AbortController()
    releaseLocalFile(localPath.value)
    localPath.value = ''
    errorMessage.value = ''
    isGenerating.value = false
  }

  /**
   * Waits for a new file, and keeps its path. If the license changes in the meantime, releases the file and rejects.
   */
  async function keepFile(newFile: Promise<string>): Promise<string> {
    const { signal } = licenseChange
    const newPath = await newFile
    if (signal.aborted) {
      releaseLocalFile(newPath)
      throw new Error('The license has changed.')
    }
    localPath.value = newPath
    return newPath
  }

  /** Removes the picture of the earlier license. Draws a new one, unless the server has one. */
  async function updatePicture() {
    reset()
    const { certificate, imageUrl } = getLicense() ?? {}
    if (!certificate || imageUrl) return

    const { signal } = licenseChange
    isGenerating.value = true
    try {
      await keepFile(renderCertificate(certificate, signal))
    } catch (error) {
      if (signal.aborted) return
      errorMessage.value = error instanceof CertificateError ? error.message : '驾照生成失败，请重试'
    }
    if (!signal.aborted) isGenerating.value = false
  }

  /** The URL of the server's picture, or the path of the drawn one. Empty while the app is drawing. */
  const pictureUrl = computed(() => getPictureUrl(getLicense()?.imageUrl) || localPath.value)

  /**
   * Resolves with the path of the picture as a file on the phone. Downloads the server's picture on the first call.
   * Call this only while there is a `pictureUrl`.
   */
  async function getPicturePath(): Promise<string> {
    return localPath.value || keepFile(downloadLicensePicture(pictureUrl.value))
  }

  /** Everything that the picture shows. A reload of the page often returns the same license as a new object. */
  const getPictureContent = () => {
    const { certificateId, certificate, imageUrl } = getLicense() ?? {}
    return JSON.stringify([certificateId, certificate, imageUrl])
  }
  watch(getPictureContent, updatePicture) // The page creates this composable before it has loaded the license.
  onScopeDispose(reset)
  return { pictureUrl, getPicturePath, isGenerating, errorMessage }
}
export type LicensePicture = ReturnType<typeof useLicensePicture>
