import { useGoodsPage } from '@/pages/shoping/shopDetail/useGoodsPage'
import { openPage } from './shopUser'

/** Opens the page of a product. Call `startMockShop` first. */
export const openProductPage = (goodsId: number) =>
  openPage('pages/shoping/shopDetail/ShopDetail', () => useGoodsPage(String(goodsId)), { id: goodsId })

export type ProductPage = ReturnType<typeof useGoodsPage>
