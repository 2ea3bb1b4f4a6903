import { expect, test } from 'vitest'
import { isShowable } from './address'

const own = 'https://app.qorvik.example'

test.each([
  'https://shop.example',
  'HTTPS://Shop.Example:8443/a%20b?c=d#e',
  'https://203.0.113.7:44321?q',
  'https://app.qorvik.example:444/',
  'https://app.qorvik.example.shop.example/',
])('shows %s', (address) => expect(isShowable(address, own)).toBe(true))

test.each([
  '',
  'shop.example',
  'http://shop.example',
  'javascript:alert(1)//https://shop.example',
  'data:text/html,https://shop.example',
  ' https://shop.example',
  'https://shop.example/a b',
  'https://shop.example/\n',
  'https://user@shop.example',
  'https://shop.example:pass@other.example',
  'https://shop.example\\@other.example',
  'https://shop_1.example',
  'https://[::1]/',
  'https://shop.example:123456',
  // Browsers can't open these.
  'https://shop.example:99999',
  'https://1.2.3.4.5/',
  // The app's own address, in any spelling.
  own,
  'https://APP.qorvik.example:443/#/pages/web/index',
])('refuses %j', (address) => expect(isShowable(address, own)).toBe(false))
