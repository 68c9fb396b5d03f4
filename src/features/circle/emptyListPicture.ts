/** The picture in an empty list of messages or replies. This is a path on the picture host. */
export const EMPTY_LIST_PICTURE = '/static/mine/emptyBuy.png'
