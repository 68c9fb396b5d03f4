/**
 * The path of a picture, exported as a plain constant.
 */
export const NOTHING_SAID = '/static/mine/emptyBuy.png'
