export const NOTHING_HERE = '/static/shop/order-empty.png'
export const NOTHING_SAID = '/static/mine/emptyBuy.png'
