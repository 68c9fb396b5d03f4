/** Routes that several pages of the shop open. */

export const SHOP_PAGE = 'pages/shop/Shop'
export const CART_PAGE = 'pages/shoping/shopCart/ShopCart'
export const ORDERS_PAGE = 'pages/shoping/order/Order'
export const ORDER_PAGE = 'pages/shoping/orderDetail/OrderDetail'
