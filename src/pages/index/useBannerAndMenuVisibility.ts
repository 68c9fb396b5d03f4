import { ref, type Ref } from 'vue'
import { isIos } from '@/platform/system'
import { launchState } from '@/services/launchState'

type Visibility = 'visible' | 'hidden' | 'unknown'

/**
 * Whether the home tab shows its banners and its menu. On iOS, both are hidden while Apple reviews a new version of the
 * app. Until the server has told the app whether that is so, the visibility is unknown.
 */
export function useBannerAndMenuVisibility(): Ref<Visibility> {
  const visibility = ref<Visibility>(isIos() ? 'unknown' : 'visible')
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
