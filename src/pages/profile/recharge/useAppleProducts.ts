import { shallowRef } from 'vue'
import { useLoadingOverlay, useRunWhenOnTop } from '@/composables'
import { onLoad, relaunch } from '@/navigation'
import { loadAppleProducts } from '@/platform/applePay'
import { COIN_PRODUCTS } from './coinProducts'
import { usePageMessage } from './usePageMessage'

/**
 * Loads the products from Apple when the page opens, which has to happen before a payment. If Apple doesn't offer them,
 * the user sees a message, and the page closes.
 */
export function useAppleProducts() {
  const showLoadingOverlay = useLoadingOverlay()
  const showMessage = usePageMessage()
  const runWhenOnTop = useRunWhenOnTop()
  const areProductsLoaded = shallowRef(false)

  async function tryToLoadProducts(): Promise<boolean> {
    const hideLoadingOverlay = showLoadingOverlay('检测支付环境...')
    try {
      await loadAppleProducts(COIN_PRODUCTS.map(({ productId }) => productId))
      return true
    } catch {
      return false
    } finally {
      hideLoadingOverlay()
    }
  }

  onLoad(async () => {
    areProductsLoaded.value = await tryToLoadProducts()
    if (areProductsLoaded.value) return
    await showMessage('暂不支持苹果 iap 支付')
    runWhenOnTop(() => relaunch('pages/mine/mine'))
  })
  return { areProductsLoaded }
}
