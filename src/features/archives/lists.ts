export const PAGE_SIZE = 30
export const NOBODY = { empty: '暂无数据哦~', picture: '/static/shop/order-empty.png' }
