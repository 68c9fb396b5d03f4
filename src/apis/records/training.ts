export interface LodgingOrder {
  orderStatus?: number
  unpaidOrderInfo?: { orderCode?: string } | null
}
