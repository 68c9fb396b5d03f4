import { computed, onScopeDispose, ref, watch } from 'vue'
import { picture } from '@/config'
import type { ZarvicLicense } from '@/features/programme/license'
import { releaseFile } from '@/platform/files'
import { CertificateError, downloadCertificate, NOT_DRAWN, renderCertificate } from './certificate'

/** The server's picture of the licence, or one drawn here. It is drawn again only when its words change. */
export function useLicensePicture(license: () => ZarvicLicense | undefined) {
  /** The picture as a file on the phone. */
  const local = ref('')
  const generating = ref(false)
  const error = ref('')
  let round = 0

  function drop() {
    releaseFile(local.value)
    local.value = error.value = ''
    generating.value = false
    return ++round
  }

  async function draw() {
    const mine = drop()
    const { certificate, imageUrl } = license() ?? {}
    if (!certificate || imageUrl) return
    generating.value = true
    try {
      const path = await renderCertificate(certificate, () => mine === round)
      if (mine === round) local.value = path
      else releaseFile(path)
    } catch (failure) {
      if (mine === round) error.value = failure instanceof CertificateError ? failure.message : NOT_DRAWN
    }
    if (mine === round) generating.value = false
  }

  const image = computed(() => picture(license()?.imageUrl) || local.value)

  /** The album and WeCom take only files, so the server's picture is fetched when one of them first wants it. */
  async function file(): Promise<string> {
    if (local.value) return local.value
    const mine = round
    const path = await downloadCertificate(image.value)
    if (mine === round) local.value = path
    return path
  }

  watch(() => JSON.stringify([license()?.certificateId, license()?.certificate, license()?.imageUrl]), draw)
  onScopeDispose(drop)
  return { image, file, generating, error }
}
