export { QrCodeDisplayComponent as HomeQrCodeDisplayComponent } from '../../../ui/widgets/qr/qr-code-display.component';
