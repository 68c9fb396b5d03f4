import { usePage } from '@/navigation'
import { liveReentry } from '@/services/live/contexts'

export const SHOP_PAGE = 'pages/shop/Shop'
export const CART_PAGE = 'pages/shoping/shopCart/ShopCart'
export const ORDERS_PAGE = 'pages/shoping/order/Order'
export const ORDER_PAGE = 'pages/shoping/orderDetail/OrderDetail'

/** Whether a live room has opened this page, and the user can still return to the room. */
export const useCanReturnToLiveRoom = () => usePage().query.liveReentry === '1' && liveReentry.get() !== undefined
