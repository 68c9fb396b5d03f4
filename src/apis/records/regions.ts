/** All provinces, cities and counties of China. Field names are the server's. */
export interface RegionList {
  provinceList: Area[]
  cityList: Area[]
  countyList: Area[]
}

export interface Area {
  name: string
  /**
   * Six digits: two for the province, two for the city and two for the county. Provinces end in `0000` and cities in
   * `00`, such as `130000` for a province and `130100` for one of its cities.
   */
  code: number | string
}
