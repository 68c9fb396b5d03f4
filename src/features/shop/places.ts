import { usePage } from '@/navigation'
import { liveReentry } from '@/services/live/contexts'

export const SHOP = 'pages/shop/Shop'
export const CART = 'pages/shoping/shopCart/ShopCart'
export const ORDERS = 'pages/shoping/order/Order'
export const ORDER = 'pages/shoping/orderDetail/OrderDetail'

/** Whether a live room opened this page, and there is still a way back into it. */
export const useCameFromRoom = () => usePage().query.liveReentry === '1' && liveReentry.get() !== undefined
