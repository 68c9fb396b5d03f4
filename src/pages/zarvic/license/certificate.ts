/** Creates the picture of a license as a PNG file. The caller has to release the files. */

import type { LicenseContent } from '@/apis/records/achievements'
import licenseTemplate from '@/features/programme/assets/license-template.svg?inline'
import { base64ToFile } from '@/platform/files'
import { ImageLoadError, loadPicture } from '@/services/pictures/loading'
import { drawPng } from '@/services/pictures/png'
import { CertificateError, getCertificateRows, LICENSE_CANVAS, paintCertificate } from './paintCertificate'

const TEMPLATE_TIMEOUT_MS = 20_000

/** One pixel for each px, so that the file has the same size on every phone. */
const PIXEL_RATIO = 1

/**
 * Draws the picture from the data of the certificate, and resolves with the path of the file. Rejects if `signal`
 * aborts while the template is loading, which may take long.
 */
export async function renderCertificate(data: LicenseContent, signal: AbortSignal): Promise<string> {
  const rows = getCertificateRows(data)
  const template = await loadTemplate(certificateTemplate(data))
  if (signal.aborted) throw new Error('The license has changed while the template was loading.')
  const { width, height } = LICENSE_CANVAS
  const hasRightSize = template.naturalWidth === width && template.naturalHeight === height
  // Only a template that the staff have uploaded can have the wrong size.
  if (data.templateLayout && !hasRightSize) {
    throw new CertificateError('驾照底图尺寸应为934×1685，请联系班主任核对')
  }
  return createPngFile(width, height, (context) => paintCertificate(context, template, rows))
}

/** Downloads a finished picture from the server, and resolves with the path of the file. */
export async function downloadLicensePicture(url: string): Promise<string> {
  const image = await loadPicture(url)
  return createPngFile(image.naturalWidth, image.naturalHeight, (context) => context.drawImage(image, 0, 0))
}

/**
 * Returns the path or URL of the picture on which the texts are drawn. The staff can configure another picture for a
 * period. `templateLayout` then says where the texts belong. The app supports only one layout.
 */
function certificateTemplate({ templateLayout, templateUrl = '' }: LicenseContent): string {
  if (!templateLayout) return licenseTemplate
  const isValid = templateLayout === 'FIXED_V4' && /^https?:\/\//.test(templateUrl)
  if (!isValid) throw new CertificateError('驾照底图配置无效，请联系班主任核对')
  return templateUrl
}

async function loadTemplate(url: string): Promise<HTMLImageElement> {
  try {
    return await loadPicture(url, TEMPLATE_TIMEOUT_MS)
  } catch (error) {
    const isTimeout = error instanceof ImageLoadError && error.isTimeout
    throw isTimeout ? new CertificateError('驾照生成超时，请重试') : error
  }
}

async function createPngFile(
  width: number,
  height: number,
  draw: (context: CanvasRenderingContext2D) => void,
): Promise<string> {
  const png = await drawPng(width, height, draw, PIXEL_RATIO)
  return base64ToFile(png, 'zarvic-license.png')
}
