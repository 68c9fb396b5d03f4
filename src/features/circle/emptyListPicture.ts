/** Shown in place of messages and replies when there are none. A path on the picture host. */
export const EMPTY_LIST_PICTURE = '/static/mine/emptyBuy.png'
