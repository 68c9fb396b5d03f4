import { getConfirmAnOrderTemplate, confirmGoodsOrderAnywhere } from '@/apis/shop'

/** `type` 1 buys from the goods page, 2 from the cart. Ids and numbers are joined by commas. */
interface GoodsChoice {
  type: 1 | 2
  ids: string
  goodsNum: string
  addressId?: number | string
}

/** What an order of goods would cost and where it would go. Whoever asks says why it failed. */
export const confirmGoodsOrder = ({ addressId, ...goods }: GoodsChoice) =>
  addressId ? getConfirmAnOrderTemplate({ ...goods, addressId }) : confirmGoodsOrderAnywhere(goods)
