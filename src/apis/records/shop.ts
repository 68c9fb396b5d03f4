export interface ShopBanner {
  bannerImg: string
  bannerType: 'goods' | 'url'
  /** The goods' id, or the link. */
  bannerContent: string
}
