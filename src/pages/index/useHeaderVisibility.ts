import { ref, type Ref } from 'vue'
import { isIos } from '@/platform/system'
import { launchState } from '@/services/launchState'

type HeaderVisibility = 'visible' | 'hidden' | 'unknown'

/**
 * Whether the home tab shows its banners and its menu. On iOS, both are hidden while a new version of the app is under
 * review. The server has to tell the app whether that is so.
 */
export function useHeaderVisibility(): Ref<HeaderVisibility> {
  const visibility = ref<HeaderVisibility>(isIos() ? 'unknown' : 'visible')
  if (isIos()) {
    launchState.iosHomeConfigVisibilityPromise.then(
      (isVisible) => {
        visibility.value = isVisible ? 'visible' : 'hidden'
      },
      () => {
        visibility.value = 'visible'
      },
    )
  }
  return visibility
}
