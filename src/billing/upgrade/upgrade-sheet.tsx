import { useLocalSearchParams } from 'expo-router';
import { useMemo } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { openScreen } from '@/app-state/screens';
import { SheetBox } from '@/controls/sheet/sheet-box';
import { SheetScroll } from '@/controls/sheet/sheet-scroll';
import { spacing } from '@/foundation/theme/tokens';

import { paidBenefits } from '../plans/comparison';
import { useShopNotice } from '../pricing/use-shop-notice';
import { usePlanShop } from '../shop/use-plan-shop';
import { useBilling } from '../use-billing';
import { parseUpgradeReason, upgradeCopy } from './upgrade-copy';
import { UpgradeSheetContent } from './upgrade-sheet-content';

/** Offers the paid plans, in words that fit what the person ran out of. */
export function UpgradeSheet() {
  const { reason } = useLocalSearchParams();
  const insets = useSafeAreaInsets();
  const billing = useBilling();
  const { catalog, offers, busyId, buy } = usePlanShop(billing);
  const benefits = useMemo(() => paidBenefits(catalog), [catalog]);
  return (
    <SheetBox>
      <SheetScroll
        contentContainerStyle={{
          paddingTop: spacing.xl,
          paddingHorizontal: spacing.lg,
          paddingBottom: insets.bottom + spacing.lg,
        }}
      >
        <UpgradeSheetContent
          {...upgradeCopy(parseUpgradeReason(reason), catalog.tolvi)}
          offers={offers}
          benefits={benefits}
          busyId={busyId}
          notice={useShopNotice(billing)}
          onBuy={buy}
          onCompare={() => openScreen('pricing')}
        />
      </SheetScroll>
    </SheetBox>
  );
}
