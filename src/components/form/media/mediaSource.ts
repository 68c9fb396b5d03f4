import { isCameraAccessDenied } from '@/platform/camera'
import { showActionSheet } from '@/platform/feedback'
import type { MediaSource } from '@/platform/mediaPicker'
import { offerSettings, PERMISSION_RESULT, requestPermission } from '@/store/permissions'

/**
 * Lets the user choose between camera and album, and requests the permission for it. Returns undefined if the user
 * cancels or the permission is denied. For `albumDeniedMessage` see `MediaOptions`.
 */
export async function chooseMediaSource(albumDeniedMessage?: string): Promise<MediaSource | undefined> {
  const sources: MediaSource[] = ['camera', 'album']
  const chosenIndex = await showActionSheet(['拍摄', '从相册选择'])
  const source: MediaSource | undefined = sources[chosenIndex]
  if (!source) return undefined
  const isAllowed = await (source === 'camera' ? requestCamera() : requestAlbum(albumDeniedMessage))
  return isAllowed ? source : undefined
}

async function requestCamera(): Promise<boolean> {
  const result = await requestPermission('CAMERA')
  if (result !== PERMISSION_RESULT.GRANTED) return false
  // On iPhones, `requestPermission` doesn't ask the user, who may still have denied the permission.
  const isBlocked = await isCameraAccessDenied()
  if (isBlocked) void offerSettings('CAMERA')
  return !isBlocked
}

async function requestAlbum(deniedMessage?: string): Promise<boolean> {
  const result = await requestPermission('READ_EXTERNAL_STORAGE')
  // If the user has denied the permission for good, `requestPermission` has already offered the settings.
  const wasDeniedOnce = result === PERMISSION_RESULT.DENIED
  if (wasDeniedOnce && deniedMessage) void offerSettings('READ_EXTERNAL_STORAGE', deniedMessage)
  return result === PERMISSION_RESULT.GRANTED
}
