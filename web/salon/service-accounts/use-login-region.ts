import { computed, ref } from 'vue'
import { getCurrentRegion, getProxyCities, setProxyMapping } from '@/core/calls/wechat-accounts'
import type { ShopWechat } from '@/core/records/wechat-account'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'

const provinceOf = (region: string) => region.split('-')[0]!
const cityOf = (region: string) => region.split('-')[1] ?? ''

/**
 * The region from which an account signs in. WeChat distrusts sign-ins from far away, so they go through a proxy in the region of
 * the shop. Each proxy has a number.
 */
export function useLoginRegion() {
  /** All regions with a proxy, such as "上海市-上海市". */
  const regions = ref<string[]>([])
  const province = ref('')
  const city = ref('')
  const provinces = computed(() => [...new Set(regions.value.map(provinceOf))])
  const cities = computed(() => regions.value.filter(region => provinceOf(region) === province.value).map(cityOf))
  let chosenRegion = ''
  /** Numbers of the known proxies, by region. */
  const proxies = new Map<string, string>()

  /**
   * Loads the regions that have a proxy. If `province` and `city` are empty, also sets them, if possible to a city in the user's current
   * province.
   */
  async function loadRegions() {
    const here = await getCurrentRegion().then(
      ({ content }) => content ?? '',
      () => '',
    )
    try {
      const { code, content } = await getProxyCities()
      if (code === 'SUCCESS') regions.value = content ?? []
    } catch {
      message.error('获取地区列表失败')
    }
    /** Whether the user is in this province. The names can have different endings, such as "浙江" and "浙江省". */
    const isHere = (name: string) => name.includes(here) || here.includes(name)
    province.value ||= provinces.value.find(isHere) ?? provinces.value[0] ?? ''
    city.value ||= cities.value[0] ?? ''
  }

  /** Requests the proxy for the chosen region. Resolves with `false` if another region was chosen meanwhile, even if the request fails. */
  async function requestProxy() {
    const wanted = chosenRegion
    if (!wanted) return true
    const reply = await setProxyMapping({ proxyCity: wanted }).catch((reason: unknown) => {
      if (wanted === chosenRegion) throw reason
    })
    if (!reply || wanted !== chosenRegion) return false
    const proxy = contentOf(reply)?.[0]?.proxy_number
    if (!proxy) throw { message: '该地区暂不可用，请选择其他地区' }
    proxies.set(wanted, proxy)
    return true
  }

  /**
   * Returns the number of the proxy for an account: that of the chosen region, otherwise the one that the account used last, otherwise that
   * of a region near the user, which then counts as chosen. Returns "" if there is none.
   */
  async function getProxy({ loginRegionId }: Partial<ShopWechat>) {
    const known = proxies.get(chosenRegion)
    await loadRegions()
    if (known || loginRegionId) return known ?? loginRegionId!
    const ofProvince = regions.value.find(region => region.startsWith(`${province.value}-`))
    chosenRegion ||= (province.value && city.value ? `${province.value}-${city.value}` : ofProvince) ?? regions.value[0] ?? ''
    if (chosenRegion && !proxies.has(chosenRegion)) await requestProxy().catch(() => undefined)
    return proxies.get(chosenRegion) ?? ''
  }

  async function changeRegion(newProvince: string, newCity: string) {
    province.value = newProvince
    city.value = newCity
    if (!newProvince || !newCity) return false
    chosenRegion = `${newProvince}-${newCity}`
    proxies.clear()
    return requestProxy()
  }

  return {
    province,
    city,
    provinces,
    cities,
    getProxy,
    requestProxy,
    chooseProvince: (name: string) => changeRegion(name, cityOf(regions.value.find(region => provinceOf(region) === name) ?? '')),
    chooseCity: (name: string) => changeRegion(province.value, name),
  }
}
