import { computed, onScopeDispose, ref, watch } from 'vue'
import { picture } from '@/config'
import type { ZarvicLicense } from '@/features/programme/license'
import { releaseLocalFile } from '@/platform/files'
import { CertificateError, downloadCertificate, RENDER_FAILED, renderCertificate } from './certificate'

/** The picture of the licence. The server has one of some licences, and the others are drawn on the phone. */
export function useLicensePicture(getLicense: () => ZarvicLicense | undefined) {
  /** The path of the picture as a file on the phone. Empty if there is none. */
  const filePath = ref('')
  const isGenerating = ref(false)
  const errorMessage = ref('')
  /** Increased whenever the licence changes, so that pictures of earlier ones are ignored. */
  let version = 0

  function reset() {
    version++
    releaseLocalFile(filePath.value)
    filePath.value = ''
    errorMessage.value = ''
    isGenerating.value = false
  }

  async function renderPicture() {
    reset()
    const { certificate, imageUrl } = getLicense() ?? {}
    if (!certificate || imageUrl) return

    const renderedVersion = version
    const isCurrent = () => version === renderedVersion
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

  const pictureUrl = computed(() => picture(getLicense()?.imageUrl) || filePath.value)

  /** Returns the picture as a file, for the album and WeCom. The server's picture is downloaded on the first call. */
  async function getFile(): Promise<string> {
    if (filePath.value) return filePath.value
    const downloadedVersion = version
    const newPath = await downloadCertificate(pictureUrl.value)
    if (version === downloadedVersion) filePath.value = newPath
    return newPath
  }

  const getPictureContent = () => {
    const { certificateId, certificate, imageUrl } = getLicense() ?? {}
    return JSON.stringify([certificateId, certificate, imageUrl])
  }
  watch(getPictureContent, renderPicture)
  onScopeDispose(reset)
  return { pictureUrl, getFile, isGenerating, errorMessage }
}
