import { computed, onScopeDispose, ref, watch } from 'vue'
import { getPictureUrl } from '@/config'
import type { ZarvicLicense } from '@/features/programme/license'
import { releaseLocalFile } from '@/platform/files'
import { CertificateError, downloadCertificate, RENDER_FAILED, renderCertificate } from './certificate'

/** The picture of the license. The server has pictures of some licenses. The app draws all others. */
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

  async function renderPicture() {
    reset()
    const { certificate, imageUrl } = getLicense() ?? {}
    if (!certificate || imageUrl) return

    const renderedVersion = licenseVersion
    const isCurrent = () => licenseVersion === renderedVersion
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

  /** Returns the path of the picture as a file. The server's picture is downloaded on the first call. */
  async function getFile(): Promise<string> {
    if (filePath.value) return filePath.value
    const downloadedVersion = licenseVersion
    const newPath = await downloadCertificate(pictureUrl.value)
    if (licenseVersion === downloadedVersion) filePath.value = newPath
    return newPath
  }

  /** Everything that the picture shows. A reload of the page often returns the same license as a new object. */
  const getPictureContent = () => {
    const { certificateId, certificate, imageUrl } = getLicense() ?? {}
    return JSON.stringify([certificateId, certificate, imageUrl])
  }
  watch(getPictureContent, renderPicture)
  onScopeDispose(reset)
  return { pictureUrl, getFile, isGenerating, errorMessage }
}
export type LicensePicture = ReturnType<typeof useLicensePicture>
