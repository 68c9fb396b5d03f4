import { computed, onScopeDispose, ref, watch } from 'vue'
import { getPictureUrl } from '@/config'
import type { ZarvicLicense } from '@/features/programme/license'
import { releaseLocalFile } from '@/platform/files'
import { CertificateError, downloadCertificate, RENDER_FAILED, renderCertificate } from './certificate'

/** The picture of a license, called its certificate. The server has some of them, and the app draws the others. */
export function useLicensePicture(getLicense: () => ZarvicLicense | undefined) {
  /** The path of the picture as a file on the phone. Empty if there is none. */
  const filePath = ref('')
  const isGenerating = ref(false)
  /** `useLicenseActions` also sets this, if the picture can't be saved or shared. */
  const errorMessage = ref('')
  /** Increases whenever the license changes. Pictures of earlier licenses are ignored. */
  let licenseVersion = 0

  function reset() {
    licenseVersion++
    releaseLocalFile(filePath.value)
    filePath.value = ''
    errorMessage.value = ''
    isGenerating.value = false
  }

  /** Returns a function that says whether the license is still the same as now. */
  function rememberLicense(): () => boolean {
    const rememberedVersion = licenseVersion
    return () => licenseVersion === rememberedVersion
  }

  /** Removes the picture of the earlier license. Draws a new one, unless the server has one. */
  async function updatePicture() {
    reset()
    const { certificate, imageUrl } = getLicense() ?? {}
    if (!certificate || imageUrl) return

    const isCurrent = rememberLicense()
    isGenerating.value = true
    try {
      const newPath = await renderCertificate(certificate, isCurrent)
      if (isCurrent()) filePath.value = newPath
      else releaseLocalFile(newPath)
    } catch (error) {
      if (isCurrent()) errorMessage.value = error instanceof CertificateError ? error.message : RENDER_FAILED
    }
    if (isCurrent()) isGenerating.value = false
  }

  const pictureUrl = computed(() => getPictureUrl(getLicense()?.imageUrl) || filePath.value)

  /**
   * Resolves with the path of the picture as a file. The server's picture is downloaded on the first call. Rejects if
   * that fails, or if the license changes or the page closes in the meantime.
   */
  async function getPicturePath(): Promise<string> {
    if (filePath.value) return filePath.value
    const isCurrent = rememberLicense()
    const newPath = await downloadCertificate(pictureUrl.value)
    if (!isCurrent()) {
      releaseLocalFile(newPath)
      throw new Error('The license has changed during the download.')
    }
    filePath.value = newPath
    return newPath
  }

  /** Everything that the picture shows. A reload of the page often returns the same license as a new object. */
  const getPictureContent = () => {
    const { certificateId, certificate, imageUrl } = getLicense() ?? {}
    return JSON.stringify([certificateId, certificate, imageUrl])
  }
  watch(getPictureContent, updatePicture)
  onScopeDispose(reset)
  return { pictureUrl, getPicturePath, isGenerating, errorMessage }
}
export type LicensePicture = ReturnType<typeof useLicensePicture>
